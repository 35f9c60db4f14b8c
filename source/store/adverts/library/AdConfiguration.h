#pragma once

#include <boost/describe/class.hpp>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "sdk/AdvertMediation.h"

namespace brisklane {

struct AdRequestConfiguration {
    int RequestTimeout = 20;  // seconds
};
BOOST_DESCRIBE_STRUCT(AdRequestConfiguration, (), (RequestTimeout))

// How this build uses the advert mediation; ships with the game.
struct AdConfiguration {
    int MaxAdRequestRetries = 10;
    bool Debug = false;
    bool ValidateOnInitialize = false;
    bool RewardedVideo = true;
    bool Interstitials = true;
    AdRequestConfiguration RewardedAdRequestConfig;
    AdRequestConfiguration InterstitialRequestConfig;
    int AdultAppAgeThreshold = 16;  // who is younger counts as a child
    bool ShouldTrackNetworkState = false;
    // The mediation knows the game by two keys and sends children other adverts.
    std::string AdultAndroidAppKey;
    std::string ChildAndroidAppKey;

    std::vector<AdUnitTypes> AdUnits() const;
    bool IsChildDirected(int age) const { return age < AdultAppAgeThreshold; }
    const std::string& AppId(int age) const { return IsChildDirected(age) ? ChildAndroidAppKey : AdultAndroidAppKey; }
    const AdRequestConfiguration& RequestConfig(AdUnitTypes unit) const {
        return unit == AdUnitTypes::interstitial ? InterstitialRequestConfig : RewardedAdRequestConfig;
    }
};
BOOST_DESCRIBE_STRUCT(AdConfiguration, (),
                      (MaxAdRequestRetries, Debug, ValidateOnInitialize, RewardedVideo, Interstitials,
                       RewardedAdRequestConfig, InterstitialRequestConfig, AdultAppAgeThreshold,
                       ShouldTrackNetworkState, AdultAndroidAppKey, ChildAndroidAppKey))

}  // namespace brisklane
