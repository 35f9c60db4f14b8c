#include "level_screens/leaving/MenuPauseNew.h"

#include "board/LevelManager.h"
#include "board/goals/BonusPhase.h"
#include "board/level_flow/LevelReports.h"
#include "board/neighbours/LevelScreens.h"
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

void PlayOn() {
    LevelManager* level = LevelManager::Instance().Get();
    if (level && level->gameStatus() == GameState::Pause) level->SetGameStatus(GameState::Playing);
}

// Whoever would lose more than a life is warned first.
void Leave() {
    if (LevelStakes::Now().Any()) return PowerRushWarning::Open();
    LevelManager::Instance()->reports->LevelSkipEvent();
}

}  // namespace

bool MenuPauseNew::AsksFirst() {
    const LevelManager* level = LevelManager::Instance().Get();
    if (!level || level->gameStatus() != GameState::Playing || !level->bonus->HasTakenLife() ||
        Scenes::FindFirst<MenuPauseNew>())
        return false;
    LevelScreens::Get().ShowPauseMenu();
    return true;
}

void MenuPauseNew::Enabled() { SoundBase::PlayOneShot(&SoundBase::popupOpen); }

void MenuPauseNew::Update() {
    const bool covered = PopupManager::Instance() && PopupManager::Instance()->IsPopupOpenedOrOpening();
    if (!covered && Input::KeyPressed(Key::Back) && Input::ClaimBackPressed()) OnPauseClick();
}

void MenuPauseNew::OnPauseClick() {
    SoundBase::PlayOneShot(&SoundBase::popupClose);
    PlayOn();
    Object().Get<Animator>()->SetTrigger("CloseMenu");
}

void MenuPauseNew::OnHelp() { PopupManager::Open(eGamePopups::HELP_POPUP, {}, {.forceOpen = true}); }

void MenuPauseNew::OnExitClick() {
    if (!LevelManager::Instance() || LevelManager::Instance()->gameStatus() != GameState::Pause) return;
    openQuitConfirm = true;
    Object().Get<Animator>()->SetTrigger("CloseMenu");
}

void MenuPauseNew::OnOpenAnimOver() {
    LevelManager& level = *LevelManager::Instance();
    if (level.gameStatus() == GameState::Playing) return level.SetGameStatus(GameState::Pause);
    // The last move has ended the level, or mixes its pieces: there is nothing to pause.
    Object().Get<Animator>()->SetTrigger("CloseMenu");
}

void MenuPauseNew::OnCloseAnimOver() {
    Object().SetActive(false);
    if (std::exchange(openQuitConfirm, false)) AskToQuit();
}

void MenuPauseNew::AskToQuit() {
    const bool costsLife = LevelManager::Instance()->bonus->HasTakenLife();
    OneButtonImagePopup::Open({.texts = {"strQuitLevel", costsLife ? "strLoseLife" : "strLoseNothing", "strQuit"},
                               .image = costsLife ? "ui/heart_empty" : "ui/heart",
                               .pressed = Leave,
                               .closed = PlayOn});
}

}  // namespace brisklane
