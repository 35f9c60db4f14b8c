#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(AdsComing, Always, Never, Sometimes)
BOOST_DEFINE_ENUM_CLASS(WatchFailure, ForceClose, ManualClose)

// How simulated rewarded adverts and interstitials behave. Times are in seconds, rates between 0 and 1.
struct EditorAdRequestConfiguration {
    AdsComing AdAvailability = AdsComing::Always;
    float RequestTimeoutProbability = 0.5f;  // while they come sometimes
    float RequestFailureRate = 0;            // while they come always
    float RequestWaitTime = 3;
    float RequestRestartDelay = 30;  // when no network had one
    float AdOpenDelay = 0;
    float WatchDuration = 5;
    float WatchFailureRate = 0;
    WatchFailure WatchFailureType = WatchFailure::ManualClose;
    float AdClosedDelay = 0;
    std::string CappedAdPlacement = "None";  // or "All", or one placement

    float FailureRate() const {
        if (AdAvailability == AdsComing::Always) return RequestFailureRate;
        return AdAvailability == AdsComing::Never ? 1 : RequestTimeoutProbability;
    }
    bool IsAdPlacementCapped(const std::string& placement) const {
        return CappedAdPlacement == "All" || (CappedAdPlacement != "None" && CappedAdPlacement == placement);
    }
};
BOOST_DESCRIBE_STRUCT(EditorAdRequestConfiguration, (),
                      (AdAvailability, RequestTimeoutProbability, RequestFailureRate, RequestWaitTime,
                       RequestRestartDelay, AdOpenDelay, WatchDuration, WatchFailureRate, WatchFailureType,
                       AdClosedDelay, CappedAdPlacement))

struct EditorBannerConfiguration {
    float AdOpenDelay = 3;
    float FailureRate = 0;
};
BOOST_DESCRIBE_STRUCT(EditorBannerConfiguration, (), (AdOpenDelay, FailureRate))

// content/phone/adverts.json
struct EditorAdConfiguration {
    EditorAdRequestConfiguration RewardedAdRequestConfig;
    EditorAdRequestConfiguration InterstitialRequestConfig;
    EditorBannerConfiguration BannerAdConfig;
};
BOOST_DESCRIBE_STRUCT(EditorAdConfiguration, (), (RewardedAdRequestConfig, InterstitialRequestConfig, BannerAdConfig))

}  // namespace brisklane
