/*
 * Forwards the ad library's events to analytics. Requests, loads and errors come from each ad
 * unit's own events, while plays and impressions come from events that all units share. An
 * impression also goes to attribution, as ad revenue.
 */
#include "store/ads/AdReports.h"

#include "analytics/mirror/AnalyticsWrapper.h"
#include "privacy_growth/attribution/UserAttributionManager.h"
#include "store/ads/library/AdEvents.h"

namespace brisklane {

void AdReports::ListenTo(AdEvents& events) {
    for (const AdUnitTypes unit : allAdUnits) {
        AdEvents::Unit& unitEvents = events.Of(unit);
        // The lambda keeps the unit, because this event has no arguments that would tell which
        // unit it belongs to.
        unitEvents.OnAdRequested.Add(this, [unit] { AnalyticsWrapper::PostAdRequestedEvent(NameOf(unit)); });
        unitEvents.OnAdLoaded.Add(this, AnalyticsWrapper::PostAdLoadedEvent);
        unitEvents.OnAdError.Add(this, [unit](const std::string& type, int code) {
            AnalyticsWrapper::PostAdErrorEvent(NameOf(unit), type, code);
        });
    }
    events.OnAdWillPlay.Add(this, [](const AdInfo& ad, const std::string& placement) {
        AnalyticsWrapper::PostAdWillPlayEvent(ad.AdUnit, ad.AuctionId, placement, ad.AdNetwork);
    });
    events.OnAdImpressionSuccess.Add(this, [](const ImpressionData& seen) {
        AnalyticsWrapper::PostAdImpressionEvent(seen);
        UserAttributionManager::Instance().TrackAdRevenue(seen);
    });
}

}  // namespace brisklane
