/*
 * Draws one tier of the street sale and carries out a tap on its button. The popup fills the panel
 * through UpdatePanel, and ActionDelegate turns away a locked tier first. A free tier is granted
 * on the spot and goes on to ShowTaken, while a paid one is handed to Purchases, whose callback
 * reports the result. ShowTaken sends the goods flying and, a second later, has the popup remove
 * its first panel. The stored saleId ties the panel to the sale it was drawn or unlocked in.
 */
#include "store/street_sale/StreetSalePanel.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "game/dialogs/PurchaseTexts.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/rewards/RewardFlights.h"
#include "store/street_sale/StreetSaleManager.h"
#include "store/street_sale/StreetSalePopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(StreetSalePanel);

constexpr double secondsToLeave = 1;
constexpr float lockFalls = 3000;  // units per second

void StreetSalePanel::Wake() {
    Purchases::Get().Delivered.Add(this, &StreetSalePanel::OnDelivered);
    // The panel can be drawn before the purchase service is ready, so the label is written again
    // once it is.
    PurchaseService::Instance().Initialized.Add(this, &StreetSalePanel::UpdatePrice);
}

void StreetSalePanel::UpdatePanel(const StreetSaleData& shown, bool open) {
    tier = shown;
    unlocked = open;
    saleId = StreetSales().RunningSaleId();
    lockPanel->SetActive(!open);
    reward->Show(tier.Reward);
    UpdatePrice();
}

void StreetSalePanel::UpdatePrice() {
    const std::string& product = tier.SaleProductIDAndroid;
    actionBtnText->text = product == StreetSaleManager::freeTier ? LanguageManager::Instance().GetTextFromID("strFree")
                                                                 : PriceText(product);
}

// The order of the checks matters. A locked tier only explains itself, a taken one ignores the tap
// after the click sound, and the sale is checked last, right before anything is granted or bought.
void StreetSalePanel::ActionDelegate() {
    if (!unlocked) {
        SoundBase::PlayOneShot(&SoundBase::lockedPanelClick);
        return TextFeedbackManager::ShowToast("strStreetSaleUnlockMsg");
    }
    SoundBase::PlayOneShot(&SoundBase::click);
    if (taken) return;
    if (IsOver()) return Popup().CloseAsOutdated();
    if (tier.SaleProductIDAndroid == StreetSaleManager::freeTier)
        TakeFree();
    else
        PurchaseIAP();
}

// Nothing sets taken back to false, so after ShowTaken this stays true until the panel is
// destroyed. IsBuying covers any running purchase, not just one for this tier.
bool StreetSalePanel::IsBeingTaken() const { return taken || Purchases::Get().IsBuying(); }
StreetSalePopup& StreetSalePanel::Popup() const { return Object().NeedInParents<StreetSalePopup>(); }

// An active sale is not enough. If sale A ends and sale B starts while the popup is open, the ids
// differ and this panel counts as over.
bool StreetSalePanel::IsOver() const {
    StreetSaleManager& sale = StreetSales();
    return !sale.IsSaleActive() || sale.RunningSaleId() != saleId;
}

void StreetSalePanel::OnDelivered(const PurchaseOutcome& order) {
    if (unlocked && !taken && order.productId == tier.SaleProductIDAndroid && IsOver()) ShowTaken(order.goods);
}

void StreetSalePanel::TakeFree() {
    {
        // The scope spans both the change to the sale data and the grant, and ends before the
        // analytics event is logged.
        const SaveTransaction step;
        StreetSales().UpdateStreetSaleData();
        ShowTaken(GrantReward(tier.Reward));
    }
    CustomAnalyticsEvent::LogFreeItemAnalytics(tier.Reward, saleId, 0);
}

void StreetSalePanel::PurchaseIAP() {
    const PurchaseOrder shown{.ProductId = tier.SaleProductIDAndroid,
                              .SaleId = saleId,
                              .Round = StreetSales().Round(),
                              .Reward = tier.Reward,
                              .Placement = "street_sale"};
    // The popup may be gone when the answer comes, so the panel is held weakly and used only to
    // close the popup. The success and error messages don't need it.
    Purchases::Get().OnPurchaseClicked(shown, [self = WeakRef(this)](const PurchaseOutcome& outcome) {
        if (outcome.bought) return ShowPurchaseSuccess();
        if (self && !StreetSales().IsSaleActive()) self->Popup().CloseAsOutdated();
        ShowPurchaseError(outcome.reason, {.forceOpen = true});
    });
}

void StreetSalePanel::ShowTaken(const GrantedReward& goods) {
    taken = true;
    SoundBase::PlayOneShot(goods.Items().size() > 1 ? &SoundBase::giftBoxOpen : &SoundBase::itemCollect);
    action->Object().SetActive(false);
    tickObj->SetActive(true);
    FlyAway(goods);
    CallLater(secondsToLeave, [this] { Popup().DeleteItem(); });
}

void StreetSalePanel::FlyAway(const GrantedReward& goods) {
    const std::vector<RewardItem>& items = goods.Items();
    if (!reward->IsChest()) {
        for (const RewardItem& item : items) FlyReward(item, reward->item->icon->Object(), {});
        return;
    }
    reward->Object().SetActive(false);
    // Three items fill one row and four make a square of 2 by 2. Five or more go in rows of three.
    collected->columns = items.size() == 3 || items.size() > 4 ? 3 : 2;
    std::vector<RewardRow*> rows;
    for (const RewardItem& item : items) {
        rows.push_back(&collectedRow.Create(&collected->Object())->Need<RewardRow>());
        rows.back()->Show(item);
    }
    Layout::UpdateAll();  // position the rows before they start to fly
    for (const RewardRow* row : rows) FlyReward(row->Item(), row->icon->Object(), {});
}

void StreetSalePanel::OnRewardTapped() {
    if (reward->IsChest()) Popup().ShowToolTip(Object(), tier.Reward);
}

void StreetSalePanel::UnlockPanel() {
    unlocked = true;
    saleId = StreetSales().RunningSaleId();
    // The copy hangs beside the panel, so it stays visible when lockPanel is hidden below. Its
    // parent differs from the original's, so the world position is set again.
    SceneObject& falling = CopyObject(*lockObj, Object().Parent());
    falling.SetWorldPosition(lockObj->WorldPosition());
    Tween::Turn(falling, -100, 1);
    Tween::Move(falling, falling.Position() - Vec2{0, lockFalls}, 1,
                {.ease = Ease::InExpo, .end = [lock = WeakRef(&falling)] { lock->Destroy(); }});
    lockPanel->SetActive(false);
}

}  // namespace brisklane
