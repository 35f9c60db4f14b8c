#include "store/street_sale/StreetSalePanel.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "store/shop/Selling.h"
#include "store/street_sale/StreetSaleManager.h"
#include "store/street_sale/StreetSalePopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(StreetSalePanel);

namespace {

constexpr double secondsToLeave = 1;
constexpr float lockFalls = 3000;  // units, in a second

}  // namespace

void StreetSalePanel::UpdatePanel(const StreetSaleData& shown, bool open) {
    tier = shown;
    unlocked = open;
    lockPanel->SetActive(!open);
    contents->Show(tier.Reward);
    const std::string& product = tier.SaleProductIDAndroid;
    actionBtnText->text = product == StreetSaleManager::freeTier ? LanguageManager::Instance().GetTextFromID("strFree")
                                                                 : Purchases::Get().GetProductPriceString(product);
}

void StreetSalePanel::ActionDelegate() {
    if (!unlocked) {
        SoundBase::PlayOneShot(&SoundBase::lockedPanelClick);
        return TextFeedbackManager::Tell("strStreetSaleUnlockMsg");
    }
    SoundBase::PlayOneShot(&SoundBase::click);
    action->interactable = false;
    if (tier.SaleProductIDAndroid == StreetSaleManager::freeTier)
        TakeFree();
    else
        PurchaseIAP();
}

void StreetSalePanel::TakeFree() {
    const std::string saleId = StreetSaleManager::Instance().RunningSaleId();
    {
        const SavedTogether step;
        GrantReward(tier.Reward);
        StreetSaleManager::Instance().UpdateStreetSaleData();
    }
    ShowTaken();
    CustomAnalyticsEvent::LogFreeItemAnalytics(tier.Reward, saleId, 0);
}

void StreetSalePanel::PurchaseIAP() {
    const std::string& product = tier.SaleProductIDAndroid;
    StreetSaleManager::Pending.Store(product, tier.Reward, StreetSaleManager::Instance().RunningSaleId());
    Purchases::Get().OnPurchaseClicked(
        product,
        [self = Ref(this)](const PurchaseOutcome& outcome) {
            if (!outcome.bought) {
                if (self) self->action->interactable = true;
                TellPurchaseFailed(outcome.reason, {.forceOpen = true});
            } else if (self) {
                self->ShowTaken();
            }
        },
        "street_sale");
}

void StreetSalePanel::ShowTaken() {
    SoundBase::PlayOneShot(RewardItems(tier.Reward).size() > 1 ? &SoundBase::giftBoxOpen : &SoundBase::itemCollect);
    action->Object().SetActive(false);
    tickObj->SetActive(true);
    contents->FlyAway();
    CallLater(secondsToLeave, [this] { Object().GetInParents<StreetSalePopup>()->DeleteItem(); });
}

void StreetSalePanel::UnlockPanel() {
    unlocked = true;
    SceneObject& falling = CopyObject(*lockObj, Object().Parent());
    falling.SetWorldPosition(lockObj->WorldPosition());
    Tween::Turn(falling, -100, 1);
    Tween::Move(falling, falling.Position() - Vec2{0, lockFalls}, 1,
                {.ease = Ease::InExpo, .end = [lock = Ref(&falling)] { lock->Destroy(); }});
    lockPanel->SetActive(false);
}

}  // namespace brisklane
