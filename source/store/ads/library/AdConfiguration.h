/*
 * Holds the ad mediation settings together with the small rules that read them. The player's age
 * and a COPPA flag decide which app key is used, and the ad unit decides which request settings
 * apply. The initial values stand for settings that nothing else fills in.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "sdk/AdRecords.h"
#include "store/ads/library/AdUserData.h"
#include "store/ads/library/ClientCapping.h"

namespace brisklane {

struct AdRequestConfiguration {
    int RequestTimeout = 20;  // seconds
};
BOOST_DESCRIBE_STRUCT(AdRequestConfiguration, (), (RequestTimeout))

// How this build uses the ad mediation. Shipped with the game.
struct AdConfiguration {
    int MaxAdRequestRetries = 10;
    bool Debug = false;
    bool ValidateOnInitialize = false;
    bool RewardedVideo = true;
    bool Interstitials = true;
    bool Banner = false;
    AdRequestConfiguration RewardedAdRequestConfig;
    AdRequestConfiguration InterstitialRequestConfig;
    int AdultAppAgeThreshold = 16;
    bool ShouldTrackNetworkState = false;
    // The mediation has a key for adults and one for children, who get different ads.
    std::string AdultAndroidAppKey;
    std::string ChildAndroidAppKey;
    std::vector<UserDataSet> UserDataSets;
    // The type is qualified because the field has the same name.
    brisklane::ClientCappingConditionalList ClientCappingConditionalList;

    static constexpr const char* path = "GeneratedBuildResources/AdConfiguration";
    std::vector<AdUnitTypes> AdUnits() const;
    // The threshold itself counts as adult. With 16, a player aged 15 is child-directed and one
    // aged 16 isn't.
    bool IsChildDirected(int age) const { return age < AdultAppAgeThreshold; }
    // The flag selects the child key at any age. The result refers to a field of this record, so
    // it is valid only as long as the record.
    const std::string& AppId(const AdUserData& user) const {
        return IsChildDirected(user.Age) || user.ForceCOPPAOnlyConfiguration ? ChildAndroidAppKey : AdultAndroidAppKey;
    }
    // Units other than interstitials, banners included, share the rewarded settings.
    const AdRequestConfiguration& RequestConfig(AdUnitTypes unit) const {
        return unit == AdUnitTypes::interstitial ? InterstitialRequestConfig : RewardedAdRequestConfig;
    }
};
// A new field must be listed here too, or code that goes through the description won't see it.
BOOST_DESCRIBE_STRUCT(AdConfiguration, (),
                      (MaxAdRequestRetries, Debug, ValidateOnInitialize, RewardedVideo, Interstitials, Banner,
                       RewardedAdRequestConfig, InterstitialRequestConfig, AdultAppAgeThreshold,
                       ShouldTrackNetworkState, AdultAndroidAppKey, ChildAndroidAppKey, UserDataSets,
                       ClientCappingConditionalList))

}  // namespace brisklane
