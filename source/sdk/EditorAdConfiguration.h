/*
 * Holds the settings of simulated ads as plain data with defaults, and describes the structs to
 * Boost so that generic code can reach the members by name. Rewarded ads and interstitials share
 * one type but have separate values, while banners need fewer settings. Two helpers turn the raw
 * settings into answers: how likely a request is to fail, and whether a placement is capped.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <string>

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(AvailabilityMode, Always, Never, Sometimes)
BOOST_DEFINE_ENUM_CLASS(WatchFailure, ForceClose, ManualClose)

// The behaviour of simulated rewarded ads and interstitials. Times are in seconds, rates and probabilities from 0 to 1.
struct EditorAdRequestConfiguration {
    AvailabilityMode AdAvailability = AvailabilityMode::Always;
    float RequestTimeoutProbability = 0.5f;  // for AvailabilityMode::Sometimes
    float RequestFailureRate = 0;            // for AvailabilityMode::Always
    float RequestWaitTime = 3;
    float RequestRestartDelay = 30;  // delay after a failed request
    float AdOpenDelay = 0;
    float WatchDuration = 5;
    float WatchFailureRate = 0;
    WatchFailure WatchFailureType = WatchFailure::ManualClose;
    float AdClosedDelay = 0;
    std::string CappedAdPlacement = "None";  // "None", "All" or a placement

    // The mode selects which setting counts. With Always and a RequestFailureRate of 0.2, the
    // result is 0.2. Never gives 1, and Sometimes gives 0.5 unless its probability is changed.
    float FailureRate() const {
        if (AdAvailability == AvailabilityMode::Always) return RequestFailureRate;
        return AdAvailability == AvailabilityMode::Never ? 1 : RequestTimeoutProbability;
    }
    // The match is exact, including upper and lower case. "None" caps nothing, not even a
    // placement with that name.
    bool IsAdPlacementCapped(const std::string& placement) const {
        return CappedAdPlacement == "All" || (CappedAdPlacement != "None" && CappedAdPlacement == placement);
    }
};
// Add new members to this list too, or code that uses the description won't see them.
BOOST_DESCRIBE_STRUCT(EditorAdRequestConfiguration, (),
                      (AdAvailability, RequestTimeoutProbability, RequestFailureRate, RequestWaitTime,
                       RequestRestartDelay, AdOpenDelay, WatchDuration, WatchFailureRate, WatchFailureType,
                       AdClosedDelay, CappedAdPlacement))

struct EditorBannerConfiguration {
    float AdOpenDelay = 3;
    float FailureRate = 0;
};
BOOST_DESCRIBE_STRUCT(EditorBannerConfiguration, (), (AdOpenDelay, FailureRate))

// The contents of content/phone/ads.json.
struct EditorAdConfiguration {
    EditorAdRequestConfiguration RewardedAdRequestConfig;
    EditorAdRequestConfiguration InterstitialRequestConfig;
    EditorBannerConfiguration BannerAdConfig;
};
BOOST_DESCRIBE_STRUCT(EditorAdConfiguration, (), (RewardedAdRequestConfig, InterstitialRequestConfig, BannerAdConfig))

}  // namespace brisklane
