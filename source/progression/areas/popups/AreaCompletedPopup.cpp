/*
 * Runs the celebration of a finished area: while the popup is open, the area is shown full screen
 * and the gardener celebrates, and closing it undoes both. InitData locks the button,
 * OnPopupOpenComplete starts the effects and unlocks the button after a delay, and the tap that
 * closes the popup locks it again.
 */
#include "progression/areas/popups/AreaCompletedPopup.h"

#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "game/sound/SoundBase.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/home/MetaCharacterController.h"
#include "progression/areas/AreaController.h"
#include "progression/areas/AreaView.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaCompletedPopup);

constexpr float minSecondsOpen = 1;  // seconds before a tap closes the popup

void AreaCompletedPopup::Open() { PopupManager::Open(eGamePopups::AREA_COMPLETED_POPUP, {}, {.atHub = true}); }

void AreaCompletedPopup::InitData() {
    SoundBase::PlayOneShot(&SoundBase::AreaCompletion);
    tapToContinue->interactable = false;
    if (!AreaView::Instance()) return;
    AreaView::Instance()->ShowFullScreenMode();
    // Looks up each object again at closing time, because it may be gone by then even though it
    // existed when the popup opened.
    OnClosing([] {
        if (AreaView::Instance()) AreaView::Instance()->HideFullScreenMode();
        if (const WeakRef gardener = MetaCharacterController::Instance()) gardener->SetState(CharacterStates::Enter);
        if (const WeakRef area = AreaController::Instance()) area->AreaCompletionEffectEnd();
    });
    MainUI::Instance()->DeactivateFadeLayer();
    if (const WeakRef gardener = MetaCharacterController::Instance()) gardener->SetState(CharacterStates::AreaComplete);
}

void AreaCompletedPopup::OnPopupOpenComplete() {
    if (const WeakRef area = AreaController::Instance()) area->AreaCompletionEffectStart();
    CallLater(minSecondsOpen, [this] { tapToContinue->interactable = true; });
}

void AreaCompletedPopup::OnTap() {
    tapToContinue->interactable = false;
    SoundBase::PlayOneShot(&SoundBase::click);
    ClosePopup(false);
}

}  // namespace brisklane
