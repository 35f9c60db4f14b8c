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
    bool IsOver() const { return canShowInterstitial; }

private:
    void Begin(void (InterstitialCooldown::*counter)());
    void CountInterval();
    void CountSessionStart();
    void Count(int seconds, void (InterstitialCooldown::*counter)());

    int timeIntervalForInterstitial = 240;
    int timeDelayForInterstitialOnSessionStart = 0;
    int interstitialTimer = 0;  // shared by both counters, so it runs twice as fast while both are active
    bool canShowInterstitial = true;
};

}  // namespace brisklane
