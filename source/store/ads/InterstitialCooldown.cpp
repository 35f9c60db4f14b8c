#include "store/ads/InterstitialCooldown.h"

#include "game/config/records/AdsConfigs.h"
#include "game/timers/SecondsTimer.h"

namespace brisklane {

void InterstitialCooldown::Configure(const AdsConfigs& config, bool isTopTierCountry) {
    timeIntervalForInterstitial = isTopTierCountry ? config.TopTierInterTimeInterval : config.InterstitialTimeInterval;
}

void InterstitialCooldown::BeginSession(const AdsConfigs& config) {
    timeDelayForInterstitialOnSessionStart = config.InterstitialDelayTimeOnSessionStart;
    if (timeDelayForInterstitialOnSessionStart > 0) Begin(&InterstitialCooldown::CountSessionStart);
}

void InterstitialCooldown::BeginAfterInterstitial() { Begin(&InterstitialCooldown::CountInterval); }

void InterstitialCooldown::Begin(void (InterstitialCooldown::*counter)()) {
    canShowInterstitial = false;
    Event<>& tick = SecondsTimer::Instance()->SecondUpdate;
    tick.Remove(this, counter);  // the counter may still be running
    tick.Add(this, counter);
}

void InterstitialCooldown::CountInterval() { Count(timeIntervalForInterstitial, &InterstitialCooldown::CountInterval); }
void InterstitialCooldown::CountSessionStart() {
    Count(timeDelayForInterstitialOnSessionStart, &InterstitialCooldown::CountSessionStart);
}

void InterstitialCooldown::Count(int seconds, void (InterstitialCooldown::*counter)()) {
    if (canShowInterstitial) return;
    if (interstitialTimer < seconds) {
        ++interstitialTimer;
        return;
    }
    interstitialTimer = 0;
    canShowInterstitial = true;
    SecondsTimer::Instance()->SecondUpdate.Remove(this, counter);
}

}  // namespace brisklane
