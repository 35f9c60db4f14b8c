#include "level_screens/IngameBasePopup.h"

#include "board/LevelManager.h"
#include "engine/device/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(IngameBasePopup);

void IngameBasePopup::Enabled() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    SetTouchable(true);
    LevelManager* level = LevelManager::Instance().Get();
    hasPausedLevel = level && level->gameStatus() == GameState::Playing;
    if (hasPausedLevel) level->SetGameStatus(GameState::Pause);
}

void IngameBasePopup::HidePopup(std::function<void()> callback) {
    hidepopup = std::move(callback);
    if (std::exchange(hiding, true)) return;
    SoundBase::PlayOneShot(&SoundBase::popupClose);
    SetTouchable(false);
    // First: the end of the hiding comes in game time.
    if (std::exchange(hasPausedLevel, false) && LevelManager::Instance())
        LevelManager::Instance()->SetGameStatus(GameState::Playing);
    auto& player = *Object().Get<ClipPlayer>();
    player.Play("ClosePopupIngame");
    CallLater(player.Length("ClosePopupIngame"), [this] { DisablePopup(); });
}

void IngameBasePopup::DisablePopup() {
    hiding = false;
    Object().SetActive(false);
    if (const auto callback = std::exchange(hidepopup, {})) callback();
}

void IngameBasePopup::Update() {
    const bool covered = PopupManager::Instance() && PopupManager::Instance()->IsPopupOpenedOrOpening();
    if (!covered && !hiding && Input::KeyPressed(Key::Back) && Input::ClaimBackPressed()) OnPopupClose();
}

void IngameBasePopup::SetTouchable(bool on) { Object().Get<CanvasGroup>()->interactable = on; }

}  // namespace brisklane
