/*
 * Runs two countdowns on one tick, the first from the start of a session and the second from the
 * last interstitial. Each start subscribes `Count` afresh, and `Count` unsubscribes itself once
 * both have run out.
 */
#include "store/ads/InterstitialCooldown.h"

#include "game/config/records/AdsConfigs.h"
#include "game/timers/SecondsTimer.h"

namespace brisklane {

void InterstitialCooldown::Configure(const AdsConfigs& config, bool isTopTierCountry) {
    timeIntervalForInterstitial = isTopTierCountry ? config.TopTierInterTimeInterval : config.InterstitialTimeInterval;
}

void InterstitialCooldown::BeginSession(const AdsConfigs& config) {
    StartCounting(leftAfterStart, config.InterstitialDelayTimeOnSessionStart);
}

void InterstitialCooldown::BeginAfterInterstitial() {
    StartCounting(leftAfterInterstitial, timeIntervalForInterstitial);
}

void InterstitialCooldown::StartCounting(int& left, int seconds) {
    // For 240 seconds the counter starts at 241, so the full time passes even then.
    left = seconds + 1;  // the first tick may come at once
    Event<>& tick = SecondsTimer::Instance()->SecondUpdate;
    tick.Remove(this, &InterstitialCooldown::Count);  // it may already be counting
    tick.Add(this, &InterstitialCooldown::Count);
}

void InterstitialCooldown::Count() {
    // A countdown that has finished goes on below zero while the other one runs, which `IsOver`
    // allows for.
    --leftAfterStart;
    --leftAfterInterstitial;
    if (IsOver()) SecondsTimer::Instance()->SecondUpdate.Remove(this, &InterstitialCooldown::Count);
}

}  // namespace brisklane
