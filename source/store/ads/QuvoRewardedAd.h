#pragma once

#include "game/interfaces/Ads.h"
#include "store/ads/QuvoAd.h"

namespace brisklane {

// Loads and shows the adverts that the player watches for a reward, and reports how they went. Needs the ad
// library.
class QuvoRewardedAd : public QuvoAd {
public:
    // Nothing happens while one is ready, or when the player has seen enough of them.
    void Request(const std::string& placement);
    // Answers at once when none is ready, and requests one.
    void Show(const std::string& placement, RewardedAds::Callback callback, const std::string& screenName,
              bool placementReload);

private:
    Task<> Play(std::string placement, RewardedAds::Callback callback, std::string screenName, bool placementReload);
};

}  // namespace brisklane
