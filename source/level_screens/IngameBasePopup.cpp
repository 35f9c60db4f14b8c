/*
 * Opens and closes a window of the level's scene and holds a pause of the level while it is open.
 * HidePopup only starts the closing clip; Update waits until that has ended and calls
 * DisablePopup, which hides the object and runs the stored callback.
 */
#include "level_screens/IngameBasePopup.h"

#include "engine/device/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/TouchDelay.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(IngameBasePopup);

void IngameBasePopup::Enabled() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    SetTouchable(true);
    TouchDelay::Begin(Object());
    hiding = false;
    hidepopup = {};
    pause = PauseLevel();
}

void IngameBasePopup::HidePopup(std::function<void()> callback) {
    hidepopup = std::move(callback);
    // A repeated call has already replaced the callback above, but must not start the sound and
    // the clip again.
    if (std::exchange(hiding, true)) return;
    SoundBase::PlayOneShot(&SoundBase::popupClose);
    SetTouchable(false);
    pause.reset();
    WeakRef(Object().Get<ClipPlayer>())->Play("ClosePopupIngame");
}

void IngameBasePopup::DisablePopup() {
    hiding = false;
    Object().SetActive(false);
    // Empty the member before the call, so that a callback set during it is kept.
    if (const auto callback = std::exchange(hidepopup, {})) callback();
}

void IngameBasePopup::Update() {
    // The closing animation runs in real time, because another window may still pause the level.
    if (hiding) {
        if (!WeakRef(Object().Get<ClipPlayer>())->IsPlaying()) DisablePopup();
    } else if (Input::KeyPressed(Key::Back) && !IsCovered() && Input::ClaimBackPressed()) {
        OnPopupClose();
    }
}

bool IngameBasePopup::IsCovered() const {
    if (PopupManager::Instance() && PopupManager::Instance()->IsPopupOpenedOrOpening()) return true;
    // Of several active windows, only the last one found reacts to the back key.
    return Scenes::FindAll<IngameBasePopup>().back() != this;
}

void IngameBasePopup::SetTouchable(bool on) { WeakRef(Object().Get<CanvasGroup>())->interactable = on; }

}  // namespace brisklane
