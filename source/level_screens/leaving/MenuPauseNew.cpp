#include "level_screens/leaving/MenuPauseNew.h"

#include "board/LevelManager.h"
#include "board/interfaces/LevelScreens.h"
#include "board/interfaces/LevelTutorial.h"
#include "engine/device/Input.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/dialogs/OneButtonImagePopup.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "level_screens/leaving/LevelStakes.h"
#include "level_screens/leaving/PowerRushWarning.h"

namespace brisklane {

DESCRIBE_COMPONENT(MenuPauseNew);

namespace {

void Leave() {
    if (LevelStakes::Now().Any())
        PowerRushWarning::Open();
    else
        LeaveLevel();
}

void ConfirmLeaving(LevelPause pause) {
    const bool costsLife = LevelManager::Instance()->HasTakenLife();
    OneButtonImagePopup::Open({.texts = {"strQuitLevel", costsLife ? "strLoseLife" : "strLoseNothing", "strQuit"},
                               .image = costsLife ? "ui/heart_empty" : "ui/heart",
                               .pressed = [pause = std::move(pause)] { Leave(); }});
}

}  // namespace

bool MenuPauseNew::WarnBeforeQuitting() {
    const LevelManager* level = LevelManager::Instance().Get();
    if (!level || level->gameStatus() != GameState::Playing || !level->HasTakenLife() ||
        Scenes::FindFirst<MenuPauseNew>())
        return false;
    // A tutorial covers the menu, but not the question.
    if (LevelTutorial::Get().IsStepPending())
        ConfirmLeaving(PauseLevel());
    else
        LevelScreens::Get().ShowPauseMenu();
    return true;
}

void MenuPauseNew::Enabled() {
    isClosing = false;
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

// Continue the level, no matter what has hidden the menu.
void MenuPauseNew::Disabled() { pause.reset(); }

void MenuPauseNew::Update() {
    const bool covered = PopupManager::Instance() && PopupManager::Instance()->IsPopupOpenedOrOpening();
    if (!covered && Input::KeyPressed(Key::Back) && Input::ClaimBackPressed()) OnPauseClick();
}

void MenuPauseNew::Close() {
    isClosing = true;
    pause.reset();
    Object().Need<Animator>().SetTrigger("CloseMenu");
}

// Only the player's first choice counts.
void MenuPauseNew::OnPauseClick() {
    if (isClosing) return;
    SoundBase::PlayOneShot(&SoundBase::popupClose);
    Close();
}

void MenuPauseNew::OnHelp() { PopupManager::Open(eGamePopups::HELP_POPUP, {}, {.forceOpen = true}); }

void MenuPauseNew::OnExitClick() {
    if (!pause) return;
    // Ask while the menu closes. Otherwise, the screen would become bright in between.
    ConfirmLeaving(pause);
    Close();
}

void MenuPauseNew::OnOpenAnimOver() {
    if (isClosing) return;
    pause = PauseLevel();
    // The last move has ended the level, or the pieces are being shuffled, so there is nothing to pause.
    if (!pause) Close();
}

void MenuPauseNew::OnCloseAnimOver() { Object().SetActive(false); }

}  // namespace brisklane
