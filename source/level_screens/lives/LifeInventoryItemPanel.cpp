/*
 * Shows one gifted life and lets the player take it. The gift is deleted from the inventory first,
 * and the life is added in the callback.
 */
#include "level_screens/lives/LifeInventoryItemPanel.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/lives/LivesManager.h"
#include "level_screens/LivesRefillPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(LifeInventoryItemPanel);

void LifeInventoryItemPanel::FillDetail(const LivesInvertoryItemInfo& gift, LivesRefillPopup& popup) {
    giver = gift.ID;
    refillPopup = &popup;
    senderName->text = gift.SenderName;
}

void LifeInventoryItemPanel::GetBtnDelegate() {
    LivesManager& lives = Lives();
    // With infinite or full lives, the gift would be wasted, so it stays in the inventory.
    if (lives.IsInfiniteActive()) return TextFeedbackManager::ShowToast("strInfiniteLife");
    if (lives.IsLivesFull()) return TextFeedbackManager::ShowToast("strFullLife");
    // Keeps a second tap from deleting the same gift again.
    btnGet->interactable = false;
    lives.DeleteInventoryItem(giver, [popup = refillPopup] {
        Lives().AddSingleLife();
        // The popup is held weakly, as it may be gone by now.
        if (popup) popup->UpdateLivesPanel();
    });
}

}  // namespace brisklane
