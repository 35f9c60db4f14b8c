#pragma once

#include "engine/core/WeakRef.h"

namespace brisklane {

using namespace engine;

struct AdsConfigs;

// Ensures a minimum time between interstitials, and before the first one of a session. Counts only seconds in which the
// game is running.
class InterstitialCooldown : public WeakRefTarget {
public:
    void Configure(const AdsConfigs& config, bool isTopTierCountry);
    void BeginSession(const AdsConfigs& config);
    void BeginAfterInterstitial();
    bool IsOver() const { return leftAfterStart <= 0 && leftAfterInterstitial <= 0; }

private:
    void StartCounting(int& left, int seconds);
    void Count();

    int timeIntervalForInterstitial = 240;
    int leftAfterStart = 0;         // seconds
    int leftAfterInterstitial = 0;  // seconds
};

}  // namespace brisklane
