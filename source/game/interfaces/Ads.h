#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/ServiceInterface.h"
#include "engine/core/Task.h"

namespace brisklane {

// Ad placements, by the names that the ad networks use.
namespace AdPlacement {

inline constexpr const char* FreeGems = "FreeGems";        // free coins on the home screen
inline constexpr const char* FreeBooster = "FreeBooster";  // before a level, and when retrying it
inline constexpr const char* LivesRefill = "LivesRefill";  // one life
inline constexpr const char* CoinDoubler = "CoinDoubler";  // coins of a won level
inline constexpr const char* BattlePassTicketDoubler = "BattlePassTicketDoubler";
inline constexpr const char* RewardDoubler1 = "BonusRewardStarGiftBox";
inline constexpr const char* RewardDoubler2 = "BonusRewardInfiniteLivesLvl";
inline constexpr const char* RewardDoubler3 = "BonusRewardReturnback";
inline constexpr const char* LevelEndInterstitial = "LevelEndInterstitial";

// Ads for extra moves. `tier` counts how often the player has continued this level, `ad` counts the ads of one
// continue. Both start at 1.
inline std::string ExtraMoves(int tier, int ad) {
    return "ExtraMovesAdwatch" + std::to_string(tier) + "_" + std::to_string(ad);
}

}  // namespace AdPlacement

// Closed: no ad was ready, or the player closed the ad too early. Failed: the ad couldn't be shown.
BOOST_DEFINE_ENUM_CLASS(AdResult, Watched, Closed, Failed)

// Ads that players watch for a reward. For buttons that offer such an ad, use `RewardedAdOffer`.
class RewardedAds : public engine::ServiceInterface<RewardedAds> {
public:
    using Callback = std::function<void(AdResult)>;

    virtual bool IsRewardedVideoAvailable(const std::string& /*placement*/) { return false; }
    // Raised when an ad has been loaded or has expired. Check all placements again.
    engine::Event<> AvailabilityChanged;
    virtual void LoadRewardedAd(const std::string& /*placement*/) {}
    // Calls `callback` exactly once. Does so before returning if there is no ad to show. `screenName` is for analytics.
    virtual void ShowRewardedAd(Callback callback, const std::string& /*placement*/, const std::string& /*screenName*/,
                                bool /*placementReload*/ = true) {
        callback(AdResult::Closed);
    }
};

// Ads between two screens, without a reward. The implementation decides whether to show one now.
class Interstitials : public engine::ServiceInterface<Interstitials> {
public:
    virtual void LoadInterstitial(const std::string& /*placement*/) {}
    // `deductLevel` is subtracted from the player's level before checking whether the player has reached the first
    // level with ads.
    virtual void ShowInterstitial(const std::string& /*placement*/, int /*deductLevel*/) {}
};

}  // namespace brisklane
