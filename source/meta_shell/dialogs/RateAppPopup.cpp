/*
 * Sends the player to the store and pays coins the first time. Offer and Open differ in one
 * argument, by which InitData decides whether to count the showing. InitData also sets
 * rewardedCoins, which chooses the panel and later tells OnRate whether to pay, so it has to run
 * before OnRate.
 */
#include "meta_shell/dialogs/RateAppPopup.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/records/RewardsData.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/texts/NumberText.h"
#include "meta_shell/dialogs/StorePage.h"
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(RateAppPopup);

namespace {

UserDataBooleans& Flags() { return Player().UserDataBooleans; }

}  // namespace

void RateAppPopup::Offer(PopupOptions options) { PopupManager::Open(eGamePopups::RATE_APP, {true}, options); }
void RateAppPopup::Open(PopupOptions options) { PopupManager::Open(eGamePopups::RATE_APP, {}, options); }

void RateAppPopup::InitData() {
    if (Argument<bool>()) Preferences::SetInt("AppRatedShown", Preferences::GetInt("AppRatedShown") + 1);
    // Zero once the reward has been given. With 50 coins configured, the first visit shows 50 on
    // the rewarded panel, and visits after the payment show the other panel.
    rewardedCoins = Flags().RateAppRewardGiven ? 0 : Rewards().RewardedRateAppCoins;
    rewardQtyTxt->text = NumberText(rewardedCoins);
    rewardedPanel->SetActive(rewardedCoins > 0);
    nonRewardedPanel->SetActive(rewardedCoins <= 0);
}

void RateAppPopup::OnRate() {
    Preferences::SetInt("AppRated", 1);
    OpenStorePage();
    // Nothing here learns whether a rating was left, so the coins follow the visit to the store.
    if (rewardedCoins > 0) GiveReward();
    ClosePopup(true);
}

void RateAppPopup::GiveReward() {
    const GenericRewardData reward{.CoinReward = rewardedCoins};
    {
        // The flag and the coins belong in one transaction. Saved apart, an interruption between
        // them could lose the coins or let them be paid twice.
        const SaveTransaction once;
        Flags().RateAppRewardGiven = true;
        GenericPremiumRewardPopup::Open(GrantReward(reward));
    }
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "app_rating", 0);
}

}  // namespace brisklane
