#include "meta_shell/home/FreeCoinsIcon.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/neighbours/Adverts.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/texts/LanguageManager.h"
#include "game/timers/SecondsTimer.h"
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(FreeCoinsIcon);

namespace {

UserData& Player() { return LocalDataManager::Instance().UserData; }

int Coins() {
    const RewardsData& rewards = *LoadedGameConfigurations::Instance().rewardConfig;
    return Player().IsPlayerTopTierCountry() ? rewards.TopTAdWatchFreeCoins : rewards.AdWatchFreeCoins;
}

bool CanWatch() {
    return Player().CanGetFreeCoinsAd() && RewardedAdverts::Get().IsRewardedVideoAvailable(AdPlacement::FreeGems);
}

void GiveCoins() {
    const GenericRewardData reward{.CoinReward = Coins()};
    {
        const SavedTogether watched;
        Player().UpdateFreeCoinsAdWatch();
        Player().VideoRewardCoinAdSeen();
        GrantReward(reward);
    }
    GenericPremiumRewardPopup::Open(reward.CoinReward, LanguageManager::Instance().GetTextFromID("strReward"),
                                    {.forceOpen = true});
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "ad_watch_free_coins", 0);
}

}  // namespace

void FreeCoinsIcon::Wake() {
    amount->text = std::to_string(Coins());
    Object().SetActive(false);
    const int unlockLevel = LoadedGameConfigurations::Instance().miscellaneousConfigs->FreeCoinsHomeIconUnlockLevel;
    if (Player().CurrentMatchThreeLevel < unlockLevel) return;
    SecondsTimer::Init();
    SecondsTimer::Instance()->SecondUpdate.Add(this, &FreeCoinsIcon::FreeGemsUpdate);
}

void FreeCoinsIcon::FreeGemsUpdate() { Object().SetActive(isClicked || CanWatch()); }

void FreeCoinsIcon::OnFreeCoinsClick() {
    if (std::exchange(isClicked, true)) return;
    CustomAnalyticsEvent::LogRewardedAdClicked(AdPlacement::FreeGems, "home");
    // An advert that was watched pays, whatever has become of the icon.
    const auto answered = [self = Ref(this)](AdvertResult result) {
        if (result == AdvertResult::Watched)
            GiveCoins();
        else
            TextFeedbackManager::Tell("strAdsLoadFailed");
        if (!self) return;
        self->isClicked = false;
        self->FreeGemsUpdate();
    };
    RewardedAdverts::Get().ShowRewardedAd(answered, AdPlacement::FreeGems, "HomeScreen");
}

}  // namespace brisklane
