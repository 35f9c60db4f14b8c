/*
 * Turns the mediation's events into analytics events with durations. Each unit keeps two optional
 * start times: one runs from the start of loading to Available, the other from OnWillPlay to the
 * impression. Whoever reads a start time also clears it, so one start gives one duration. The data
 * of the last load is kept, because OnWillPlay has to name the network and auction before the
 * impression arrives.
 */
#include "store/adverts/library/AdReports.h"

#include <boost/describe/enum_to_string.hpp>
#include <utility>

#include "engine/core/Clock.h"

namespace brisklane {

namespace {

constexpr const char* noAdLoaded = "NO_AD_LOAD_EVENT";

std::string NameOf(AdUnitTypes unit) { return boost::describe::enum_to_string(unit, ""); }

// Cuts off the fraction: 1.2345 seconds become 1234.
int MillisecondsSince(double moment) { return static_cast<int>((Clock::RealTime() - moment) * 1000); }

}  // namespace

AdReports::AdReports() {
    AdvertMediation& mediation = AdvertMediation::Instance();
    for (const AdUnitTypes unit : {AdUnitTypes::rewarded_video, AdUnitTypes::interstitial}) {
        Of(unit).lastLoaded.AdUnit = NameOf(unit);
        // An advert that plays before any load was recorded is reported with this word as its
        // network and auction.
        Of(unit).lastLoaded.AuctionId = Of(unit).lastLoaded.AdNetwork = noAdLoaded;
        // Builds a handler for one unit and one kind of failure. Both are held by value, since the
        // handler is called long after the constructor has ended.
        const auto report = [unit](const char* type) {
            return [unit, type](const AdvertMediation::Failure& failure) {
                AnalyticsWrapper::PostAdErrorEvent(NameOf(unit), type, failure.Code);
            };
        };
        AdvertMediation::UnitEvents& events = mediation.Events(unit);
        events.Available.Add(this, &AdReports::OnLoaded);
        events.LoadFailed.Add(this, report("load_fail"));
        events.ShowFailed.Add(this, report("show_fail"));
    }
    mediation.ImpressionDataReady.Add(this, &AdReports::OnSeen);

    Unit& rewarded = Of(AdUnitTypes::rewarded_video);
    // No OnLoadTriggered comes for rewarded adverts from the request queue, so their clock starts
    // here and again whenever they become unavailable.
    rewarded.loadingSince = Clock::RealTime();
    mediation.RewardedVideo.Unavailable.Add(this, [&rewarded] {
        // A repeated Unavailable keeps the earlier time, so the duration covers the whole gap.
        if (!rewarded.loadingSince) rewarded.loadingSince = Clock::RealTime();
    });
}

void AdReports::OnLoadTriggered(AdUnitTypes unit) {
    Of(unit).loadingSince = Clock::RealTime();
    AnalyticsWrapper::PostAdRequestedEvent(NameOf(unit));
}

void AdReports::OnLoaded(const AdvertMediation::Advert& advert) {
    Unit& unit = Of(advert.Unit);
    // A second Available without a new start finds no time and is dropped, leaving lastLoaded as
    // it was.
    const std::optional<double> since = std::exchange(unit.loadingSince, {});
    if (!since) return;
    unit.lastLoaded = {advert.AuctionId,         NameOf(advert.Unit), advert.Country,         advert.Ab,
                       advert.SegmentName,       advert.Network,      advert.InstanceName,    advert.InstanceId,
                       advert.Revenue,           advert.Precision,    advert.LifetimeRevenue, advert.EncryptedCpm,
                       MillisecondsSince(*since)};
    AnalyticsWrapper::PostAdLoadedEvent(unit.lastLoaded);
}

void AdReports::OnWillPlay(AdUnitTypes unit, const std::string& placement) {
    const AdData& ad = Of(unit).lastLoaded;
    AnalyticsWrapper::PostAdWillPlayEvent(ad.AdUnit, ad.AuctionId, placement, ad.AdNetwork);
    Of(unit).playingSince = Clock::RealTime();
}

void AdReports::OnSeen(const AdvertMediation::Advert& advert, const std::string& placement) {
    // Empty if OnPlayed has already cleared it or no OnWillPlay came before; the display time is
    // then reported as 0.
    const std::optional<double> since = std::exchange(Of(advert.Unit).playingSince, {});
    AdImpressionData seen;
    seen.AdDisplayTimeMS = since ? MillisecondsSince(*since) : 0;
    seen.AuctionId = advert.AuctionId;
    seen.AdUnit = NameOf(advert.Unit);
    seen.AdNetwork = advert.Network;
    seen.InstanceName = advert.InstanceName;
    seen.InstanceId = advert.InstanceId;
    seen.Country = advert.Country;
    seen.Placement = placement;
    seen.Revenue = advert.Revenue;
    seen.Precision = advert.Precision;
    seen.Ab = advert.Ab;
    seen.SegmentName = advert.SegmentName;
    seen.LifetimeRevenue = advert.LifetimeRevenue;
    seen.EncryptedCPM = advert.EncryptedCpm;
    AnalyticsWrapper::PostAdImpressionEvent(seen);
}

}  // namespace brisklane
