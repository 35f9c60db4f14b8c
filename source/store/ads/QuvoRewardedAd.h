#pragma once

#include "game/interfaces/Ads.h"
#include "store/ads/QuvoAd.h"

namespace brisklane {

// Loads, shows and reports rewarded ads. `AdManager` must be initialised.
class QuvoRewardedAd : public QuvoAd {
public:
    // Does nothing if an ad is ready or the player has seen too many.
    void Request(const std::string& placement);
    // If no ad is ready, calls back with `AdResult::Closed` immediately and requests one.
    void Show(const std::string& placement, RewardedAds::Callback callback, const std::string& screenName,
              bool placementReload);

private:
    Task<> Play(std::string placement, RewardedAds::Callback callback, std::string screenName, bool placementReload);
};

}  // namespace brisklane
