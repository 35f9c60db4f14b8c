#pragma once

#include "engine/core/WeakRef.h"

namespace brisklane {

using namespace engine;

struct AdsConfigs;

// Keeps interstitials apart, and away from the first minutes of a session. Counts seconds in which the game runs.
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
    int interstitialTimer = 0;  // shared: while both counters run it goes twice as fast
    bool canShowInterstitial = true;
};

}  // namespace brisklane
