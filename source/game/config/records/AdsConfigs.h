/*
 * Holds the settings for the timing of interstitial ads as plain values.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

namespace brisklane {

struct AdsConfigs {
    int InterstitialStartLevel = 0;
    int InterstitialDelayTimeOnSessionStart = 0;  // seconds; 0 or less: no delay
    std::vector<std::string> TopTierCountries;    // two-letter region codes
    int TopTierInterTimeInterval = 0;             // seconds
    int InterstitialTimeInterval = 0;             // seconds
};
// Code that uses Boost.Describe sees just the members listed here, so a new member must be added
// to this list too.
BOOST_DESCRIBE_STRUCT(AdsConfigs, (),
                      (InterstitialStartLevel, InterstitialDelayTimeOnSessionStart, TopTierCountries,
                       TopTierInterTimeInterval, InterstitialTimeInterval))

}  // namespace brisklane
