// What the rooms of the game ask of the adverts.
#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/ServiceInterface.h"
#include "engine/core/Task.h"

namespace brisklane {

// The places in the game that an advert is shown for, by the names under which the advert networks know them.
namespace AdPlacement {

inline constexpr const char* FreeGems = "FreeGems";                                // free coins on the home screen
inline constexpr const char* FreeBooster = "FreeBooster";                          // before a level and at its retry
inline constexpr const char* LivesRefill = "LivesRefill";                          // one life
inline constexpr const char* CoinDoubler = "CoinDoubler";                          // the coins of a won level
inline constexpr const char* BattlePassTicketDoubler = "BattlePassTicketDoubler";  // tickets of the season pass
inline constexpr const char* RewardDoubler1 = "BonusRewardStarGiftBox";
inline constexpr const char* RewardDoubler2 = "BonusRewardInfiniteLivesLvl";
inline constexpr const char* RewardDoubler3 = "BonusRewardReturnback";
inline constexpr const char* LevelEndInterstitial = "LevelEndInterstitial";

// Extra moves: the tier counts the player's continues in the level, the advert those of one continue; both from 1.
inline std::string ExtraMoves(int tier, int ad) {
    return "ExtraMovesAdwatch" + std::to_string(tier) + "_" + std::to_string(ad);
}

}  // namespace AdPlacement

// Closed: none was ready, or it closed before the reward was earned. Failed: it could not be shown.
BOOST_DEFINE_ENUM_CLASS(AdResult, Watched, Closed, Failed)

// Adverts that the player chooses to watch for a reward.
//
// A button for one is an RewardedAdOffer (game/rewards).
class RewardedAds : public engine::ServiceInterface<RewardedAds> {
public:
    using Callback = std::function<void(AdResult)>;

    virtual bool IsRewardedVideoAvailable(const std::string& /*placement*/) { return false; }
    // One has come or gone: what was answered may no longer hold, for any placement.
    engine::Event<> StockChanged;
    // Makes one ready for later.
    virtual void LoadRewardedAd(const std::string& /*placement*/) {}
    // Answers once, inside the call when there is nothing to show. The screen's name is for the reports.
    virtual void ShowRewardedAd(Callback callback, const std::string& /*placement*/, const std::string& /*screenName*/,
                                bool /*placementReload*/ = true) {
        callback(AdResult::Closed);
    }
};

// Adverts between two screens, which pay nothing. They decide by themselves whether the player is to see one now.
class Interstitials : public engine::ServiceInterface<Interstitials> {
public:
    virtual void LoadInterstitial(const std::string& /*placement*/) {}
    // `deductLevel` is taken off the player's level before it is compared with the first level that has adverts.
    virtual void ShowInterstitial(const std::string& /*placement*/, int /*deductLevel*/) {}
};

}  // namespace brisklane
