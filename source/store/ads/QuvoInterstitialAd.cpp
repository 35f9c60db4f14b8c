/*
 * Requests interstitials for placements that aren't capped, plays one if it is ready, and reports
 * each attempt to show one. `Show` starts `Play` without waiting for it, so the reports don't
 * depend on how the ad ends. Only an ad that ends as watched raises the player's count.
 */
#include "store/ads/QuvoInterstitialAd.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

namespace {

constexpr AdUnitTypes unit = AdUnitTypes::interstitial;

// Takes its own copy of the placement, because the coroutine can outlive the caller's string.
Task<> Play(std::string placement) {
    const AdResult result = AWAIT(AdManager::Instance().Play(unit, std::move(placement)));
    if (result != AdResult::Watched) {
        LogInfo("OnInterstitialWatchFailure");
        co_return;
    }
    LogInfo("OnInterstitialClosed Status Success");
    Player().InterstitialCountBump();
}

}  // namespace

void QuvoInterstitialAd::Request(const std::string& placement) {
    if (AdManager::Instance().IsCapped(unit, placement)) return;
    QuvoAd::Request(unit, placement, [](const AdResponse& response) {
        LogInfo("QuvoInterstitialAd Request Status {}",
                response.Status == ResponseStatus::Success ? "Success" : "Timeout");
    });
}

void QuvoInterstitialAd::Show(const std::string& placement) {
    // Asked once, before playing, because starting the ad may change the answer that is reported
    // below.
    const bool isAvailable = AdManager::Instance().HasReady(unit, placement);
    if (isAvailable) Play(placement);
    CustomAnalyticsEvent::LogEvent("interstitial_ad_served",
                                   {{"available", isAvailable ? 1 : 0}, {"placement", placement}},
                                   eAnalyticsEventReportingType::Firebase);
    AdServedParameters served;
    served.Placement = placement;
    served.Screen = "level_end";
    served.AdUnit = "interstitial";
    AnalyticsPostEventHelper::PostAdServedEvent(served);
}

}  // namespace brisklane
