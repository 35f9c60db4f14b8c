/*
 * Plays rewarded ads and hands the result to the caller. `Show` chooses between playing a ready ad
 * and requesting one. `Play` waits for the ad to end, then updates the player's count, calls back,
 * requests the next ad and reports, in that order.
 */
#include "store/ads/QuvoRewardedAd.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

namespace {

constexpr AdUnitTypes unit = AdUnitTypes::rewarded_video;

void ReportServed(const std::string& placement, const std::string& screenName, bool completed) {
    CustomAnalyticsEvent::LogEvent("rewarded_ad_served", {{"completed", completed ? 1 : 0}, {"placement", placement}},
                                   eAnalyticsEventReportingType::Firebase);
    AdServedParameters served;
    served.Placement = placement;
    served.Screen = screenName;
    served.AdUnit = "rewarded_video";
    served.Completed = completed;
    AnalyticsPostEventHelper::PostAdServedEvent(served);
}

}  // namespace

void QuvoRewardedAd::Request(const std::string& placement) {
    AdManager& library = AdManager::Instance();
    if (library.IsCapped(unit, placement) || library.HasReady(unit, placement)) return;
    QuvoAd::Request(unit, placement);
}

void QuvoRewardedAd::Show(const std::string& placement, RewardedAds::Callback callback, const std::string& screenName,
                          bool placementReload) {
    if (AdManager::Instance().HasReady(unit, placement)) {
        Play(placement, std::move(callback), screenName, placementReload);
        return;
    }
    callback(AdResult::Closed);
    Request(placement);
}

// Calls back exactly once. The caller gives the reward.
Task<> QuvoRewardedAd::Play(std::string placement, RewardedAds::Callback callback, std::string screenName,
                            bool placementReload) {
    // This object may be gone by the time the ad ends. Only the next request needs it, so the
    // count, the callback and the report go ahead without it.
    const WeakRef self(this);
    const AdResult result = AWAIT(AdManager::Instance().Play(unit, placement));
    const bool isWatched = result == AdResult::Watched;
    if (result == AdResult::Failed)
        LogInfo("OnRewardedAdWatchFailure");
    else
        LogInfo("OnRewardedAdClosed Status {} {}", isWatched ? "Success" : "Failure", placement);
    if (isWatched) Player().RewardedVideoCountBump();
    // An exception from the caller's code stops here, so that the next request and the report
    // still follow.
    CatchAndLog("ad callback", [&] { callback(result); });
    if (self && placementReload && result != AdResult::Failed) Request(placement);
    ReportServed(placement, screenName, isWatched);
}

}  // namespace brisklane
