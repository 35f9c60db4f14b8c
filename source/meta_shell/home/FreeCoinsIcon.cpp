/*
 * Offers a fixed amount of coins for watching an ad. Wake prepares the offer and refreshes it
 * every second, and the offer shows or hides the icon through a callback. A click starts the ad,
 * and GiveCoins then counts it, grants the coins and opens the popup.
 */
#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/interfaces/Ads.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GrantReward.h"
#include "game/rewards/RewardedAdOffer.h"
#include "game/texts/LanguageManager.h"
#include "game/texts/NumberText.h"
#include "game/timers/SecondsTimer.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/rewards/GenericPremiumRewardPopup.h"

namespace brisklane {

// Offers coins for an ad, several times a day. It is visible while an ad is ready.
class FreeCoinsIcon : public HomeIcon {
public:
    void OnFreeCoinsClick() { coins.Watch(); }

    WeakRef<Label> amount;

    void Wake() override;

private:
    void FreeGemsUpdate() { coins.Refresh(); }

    RewardedAdOffer coins{*this};
};
BOOST_DESCRIBE_STRUCT(FreeCoinsIcon, (HomeIcon), (amount, OnFreeCoinsClick))

DESCRIBE_COMPONENT(FreeCoinsIcon);

namespace {

// Used for the label as well as for the gift, so both follow the same rule for the player's
// country.
int Coins() {
    const RewardsData& rewards = Rewards();
    return Player().IsPlayerTopTierCountry() ? rewards.TopTAdWatchFreeCoins : rewards.AdWatchFreeCoins;
}

void GiveCoins() {
    const GenericRewardData reward{.CoinReward = Coins()};
    {
        // Puts the counters of watched ads and the granted coins into one transaction, so that
        // they are saved together. The block ends it before the event is logged.
        const SaveTransaction watched;
        Player().UpdateFreeCoinsAdWatch();
        Player().VideoRewardCoinAdSeen();
        GenericPremiumRewardPopup::Open(GrantReward(reward), LanguageManager::Instance().GetTextFromID("strReward"),
                                        {.forceOpen = true});
    }
    CustomAnalyticsEvent::LogFreeItemAnalytics(reward, "ad_watch_free_coins", 0);
}

}  // namespace

void FreeCoinsIcon::Wake() {
    amount->text = NumberText(Coins());
    // Hide the icon before the level is checked: below the unlock level, the method returns and
    // nothing else here would hide it. The level is not checked again until the next Wake.
    Object().SetActive(false);
    const int unlockLevel = Miscellaneous().FreeCoinsHomeIconUnlockLevel;
    if (Player().CurrentMatchThreeLevel < unlockLevel) return;
    // Must come before the subscription below, whose updates refresh this offer. The daily limit
    // is asked for through isAllowed, so it is not fixed at this moment.
    coins.Make({.placement = AdPlacement::FreeGems,
                .screen = "HomeScreen",
                .reported = "home",
                .earned = GiveCoins,
                .show = [this](bool isThere) { Object().SetActive(isThere); },
                .isAllowed = [] { return Player().CanGetFreeCoinsAd(); }});
    // Update the icon every second, because a new day can begin at any time.
    SecondsTimer::Init();
    // The label is not part of this update; it keeps the amount from Wake.
    SecondsTimer::Instance()->SecondUpdate.Add(this, &FreeCoinsIcon::FreeGemsUpdate);
}

}  // namespace brisklane
