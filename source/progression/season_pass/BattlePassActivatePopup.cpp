/*
 * Offers the premium pass for sale and thanks the player once it has been bought. Both popups read
 * PassSale to show whether the offer came from a level and what it gains there. The offer closes
 * through Leave(), either when PassSale reports a sale or when the purchase returns its outcome.
 */
#include "progression/season_pass/BattlePassActivatePopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/dialogs/PurchaseTexts.h"
#include "game/interfaces/Store.h"
#include "game/sound/SoundBase.h"
#include "game/timers/CountDownTimer.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/PassSale.h"

namespace brisklane {

DESCRIBE_COMPONENT(BattlePassActivatePopup);
DESCRIBE_COMPONENT(BattlePassActivatedPopup);

void BattlePassActivatePopup::InitData() {
    PassSale::Instance().Sold.Add(this, &BattlePassActivatePopup::Leave);
    // The store may only become ready while the popup is open, so the price is written again then.
    PurchaseService::Instance().Initialized.Add(this, &BattlePassActivatePopup::UpdatePrice);
    outOfMoveTag->SetActive(static_cast<bool>(PassSale::Instance().level));
    moveCountText->text = PassSale::Instance().GainText();
    UpdatePrice();
}

void BattlePassActivatePopup::UpdatePrice() { buyText->text = PriceText(Pass().IAPProductId()); }

// Stays open during a purchase, in order to receive its result.
void BattlePassActivatePopup::CloseAsOutdated() {
    if (!Purchases::Get().IsBuying()) BasePopup::CloseAsOutdated();
}

void BattlePassActivatePopup::ActivateDelegate() {
    // The pass may have become active since the popup opened, so it isn't ordered twice.
    if (Pass().IsPremiumPassActivated()) return Leave();
    const PurchaseOrder shown{
        .ProductId = Pass().IAPProductId(), .SaleId = Pass().EventId(), .Placement = "battle_pass"};
    Purchases::Get().OnPurchaseClicked(shown, [self = WeakRef(this)](const PurchaseOutcome& outcome) {
        // The popup can be gone by the time the store answers.
        if (!self) return;
        // Set before Leave(), so that the error message follows once this popup has closed.
        self->CallAfterClosing([outcome] {
            // A parent may have paid in the meantime.
            if (!outcome.bought && !Pass().IsPremiumPassActivated())
                ShowPurchaseError(outcome.reason, {.forceOpen = true});
        });
        self->Leave();
    });
}

void BattlePassActivatedPopup::InitData() {
    outOfMoveTag->SetActive(static_cast<bool>(PassSale::Instance().level));
    moveCountText->text = PassSale::Instance().GainText();
    CallAfterClosing([] { PassSale::Instance().ContinueLevel(); });
    SoundBase::PlayOneShot(&SoundBase::LevelRewardBg);
}

}  // namespace brisklane
