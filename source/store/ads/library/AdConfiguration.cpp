/*
 * Lists the ad units that are switched on, in a fixed order. With the default settings these are
 * rewarded video and interstitial.
 */
#include "store/ads/library/AdConfiguration.h"

#include "engine/core/Records.h"

namespace brisklane {

std::vector<AdUnitTypes> AdConfiguration::AdUnits() const {
    std::vector<AdUnitTypes> units;
    if (RewardedVideo) units.push_back(AdUnitTypes::rewarded_video);
    if (Interstitials) units.push_back(AdUnitTypes::interstitial);
    if (Banner) units.push_back(AdUnitTypes::banner);
    return units;
}

}  // namespace brisklane

RECORD_JSON(brisklane::AdConfiguration);
