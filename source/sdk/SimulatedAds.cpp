/*
 * Simulates an ad network inside the game: requests are recorded, delays and failure rates come
 * from a configuration, and outcomes are raised as events. Init starts Begin, which may start
 * Fetch. Fetch fills the slot of a unit, Show starts Present, and Present empties that slot again
 * and refills it for automatically loaded rewarded videos. Banners use no slot but share one
 * optional banner. The reply is read when a decision is made, so changing it also affects ads that
 * are already loaded. The waiting methods are coroutines, so shared state may have changed when
 * they resume.
 */
#include "sdk/SimulatedAds.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/core/Content.h"
#include "engine/core/Random.h"
#include "engine/core/Records.h"
#include "engine/device/Device.h"
#include "sdk/AdView.h"

RECORD_JSON(brisklane::EditorAdConfiguration)

namespace brisklane {

namespace {

constexpr double secondsToInitialise = 0.5;
constexpr float secondsToAutoClose = 2;
constexpr std::string_view fromNetwork = "from ";

const AdError noFill{509, "No ads to show"};
const AdError cannotShow{510, "The ad can't be shown"};

// Uses a separate random generator, so that ads don't change the random numbers of the game's rules.
bool Happens(float rate) { return rate > 0 && rate > Random::Effects().Value(); }

}  // namespace

AdMediation& AdMediation::Instance() { return SimulatedAds::Instance(); }

// Without the content file, the configuration is read from an empty JSON object.
SimulatedAds::SimulatedAds()
    : Simulation("ads"), configuration(FromJson<EditorAdConfiguration>(Content::Text("phone/ads").value_or("{}"))) {}

void SimulatedAds::SetMetaData(const std::string& key, const std::string& value) {
    RecordCall("setMetaData", {{"key", key}, {"value", value}});
}
void SimulatedAds::SetUserId(const std::string& id) { RecordCall("setUserId", {{"id", id}}); }
void SimulatedAds::SetConsent(bool given) { RecordCall("setConsent", {{"given", given}}); }
void SimulatedAds::SetSegment(const Value::Map& player) {
    RecordCall("setSegment", player);
    const Value* isPaying = player.Find("isPaying");
    // A missing isPaying, or any value other than true, gives "players".
    segment = isPaying && *isPaying == Value(true) ? "payers" : "players";
}
void SimulatedAds::CallNetwork(const std::string& nativeClass, const std::string& method, const Value& argument) {
    RecordCall(nativeClass + "." + method, {{"argument", argument}});
}
void SimulatedAds::SetManualLoadRewardedVideo() {
    RecordCall("setManualLoadRewardedVideo");
    // Begin, Fetch and Present read this later, so it must be set before the wait in Begin ends to
    // prevent the first automatic fetch.
    isManualLoading = true;
}
void SimulatedAds::SetAdaptersDebug(bool on) { RecordCall("setAdaptersDebug", {{"on", on}}); }
void SimulatedAds::ShouldTrackNetworkState(bool on) { RecordCall("shouldTrackNetworkState", {{"on", on}}); }
void SimulatedAds::ValidateIntegration() { RecordCall("validateIntegration"); }
void SimulatedAds::OnApplicationPause(bool paused) { RecordCall("onApplicationPause", {{"paused", paused}}); }

void SimulatedAds::Init(const std::string& key, const std::vector<AdUnitTypes>& units) {
    appKey = key;
    // Initialising again drops the loaded ads but leaves isFetching alone, so a fetch that is
    // already waiting still fills its slot.
    for (AdSlot& slot : slots) slot.ad.reset();
    Value::List names;
    for (const AdUnitTypes unit : units) names.push_back(NameOf(unit));
    RecordCall("init", {{"units", names}});
    Begin(units);
}

// Takes the units by value, because the coroutine still needs them after Init has returned and the
// caller's vector may be gone.
Task<> SimulatedAds::Begin(std::vector<AdUnitTypes> units) {
    AWAIT(Delay(secondsToInitialise));
    InitializationCompleted();
    // Read after the wait, so a SetSegment call made just after Init still counts.
    SegmentReceived(segment);
    if (!isManualLoading && std::ranges::count(units, AdUnitTypes::rewarded_video)) Fetch(AdUnitTypes::rewarded_video);
}

// --- rewarded ads and interstitials

const EditorAdRequestConfiguration& SimulatedAds::Behaviour(AdUnitTypes unit) const {
    return unit == AdUnitTypes::interstitial ? configuration.InterstitialRequestConfig
                                             : configuration.RewardedAdRequestConfig;
}

void SimulatedAds::Load(AdUnitTypes unit) {
    RecordCall("load", {{"unit", NameOf(unit)}});
    Fetch(unit);
}

Task<> SimulatedAds::Fetch(AdUnitTypes unit) {
    AdSlot& slot = SlotOf(unit);
    // At most one ad is kept and one fetch runs per unit, so repeated Load calls do nothing while
    // either exists.
    if (slot.ad || slot.isFetching) co_return;
    slot.isFetching = true;
    const EditorAdRequestConfiguration& behaviour = Behaviour(unit);
    AWAIT(Delay(behaviour.RequestWaitTime));
    while (Reply() == "empty" || Happens(behaviour.FailureRate())) {
        Events(unit).LoadFailed(noFill);
        // An interstitial or a manually loaded video fails once and needs a new Load. An
        // automatically loaded video keeps trying, and isFetching stays true between its attempts.
        if (unit == AdUnitTypes::interstitial || isManualLoading) {
            slot.isFetching = false;
            co_return;
        }
        AWAIT(Delay(behaviour.RequestRestartDelay));
    }
    // The slot is complete before the event, because a listener may call Show or Load at once.
    slot.isFetching = false;
    slot.ad = MakeAd(unit);
    Events(unit).Available(*slot.ad);
}

AdInfo SimulatedAds::MakeAd(AdUnitTypes unit) {
    AdInfo ad;
    // The counter is raised first and shared by all units, so the first ad gets "auction_1".
    ad.AuctionId = fmt::format("auction_{}", ++fetched);
    ad.AdUnit = NameOf(unit);
    // The reply "from abc" gives the network "abc": the prefix of five characters, including the
    // space, is cut off.
    ad.AdNetwork = Reply().starts_with(fromNetwork) ? Reply().substr(fromNetwork.size()) : "simulation";
    ad.InstanceName = "Default";
    ad.InstanceId = "0";
    ad.Country = Device::Facts().Region;
    ad.SegmentName = segment;
    ad.Precision = "RATE";
    ad.Revenue = 0.01;
    return ad;
}

// The reply "empty" hides a loaded ad without discarding it. With another reply it's available
// again.
bool SimulatedAds::IsAvailable(AdUnitTypes unit) const { return SlotOf(unit).ad && Reply() != "empty"; }

bool SimulatedAds::IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const {
    // "capped" covers every placement, "capped shop" only the placement "shop". Banners skip the
    // configuration, since Behaviour would give them the settings of rewarded videos.
    return Reply() == "capped" || Reply() == "capped " + placement ||
           (unit != AdUnitTypes::banner && Behaviour(unit).IsAdPlacementCapped(placement));
}

void SimulatedAds::Show(AdUnitTypes unit, const std::string& placement) {
    RecordCall("show", {{"unit", NameOf(unit)}, {"placement", placement}});
    Present(unit, placement);
}

Task<> SimulatedAds::Present(AdUnitTypes unit, std::string placement) {
    // Waits even without an opening delay, so that Show can return before the outcome is reported.
    AWAIT(Yield());
    const EditorAdRequestConfiguration& behaviour = Behaviour(unit);
    if (behaviour.AdOpenDelay > 0) AWAIT(Delay(behaviour.AdOpenDelay));
    const bool isRewarded = unit == AdUnitTypes::rewarded_video;
    const bool failsToEnd = Happens(behaviour.WatchFailureRate);
    WeakRef<AdView> view;
    if (IsAvailable(unit) && Reply() != "failed")
        view = AdView::Open(isRewarded ? "RewardedVideo" : "Interstitial",
                            isRewarded ? Color{0, 0, 1, 0.8f} : Color{1, 0, 1, 0.8f}, behaviour.WatchDuration);
    // No ad, the reply "failed" and a view that didn't open all end here. The slot keeps what it
    // holds, so a later Show can still use a loaded ad.
    if (!view) {
        Events(unit).ShowFailed(cannotShow);
        co_return;
    }
    // A view that is to fail gets no Finished handler, so it can't grant the reward.
    if (failsToEnd)
        view->FailAtEnd(behaviour.WatchFailureType == WatchFailure::ForceClose);
    else if (isRewarded)
        view->Finished.Add([this, unit, placement] { Events(unit).Rewarded({placement, "reward", 1}); });
    view->Closed.Add([this, unit] { Close(unit); });
    // Moves the ad out before any event is raised. If the slot stayed full, the Fetch below would
    // return at once and no new ad would load.
    const AdInfo ad = *std::exchange(SlotOf(unit).ad, {});
    Events(unit).Opened();
    ReportImpression(ad, placement);
    if (isRewarded) {
        Events(unit).Unavailable();
        if (!isManualLoading) Fetch(unit);
    }
    if (Reply() != "closed") co_return;
    AWAIT(Delay(secondsToAutoClose));
    // The view may have gone during the wait, so the weak reference is checked again.
    if (view) view->Close();
}

Task<> SimulatedAds::Close(AdUnitTypes unit) {
    AWAIT(Delay(Behaviour(unit).AdClosedDelay));
    Events(unit).Closed();
}

void SimulatedAds::ReportImpression(const AdInfo& ad, const std::string& placement) const {
    if (!ImpressionDataReady) return;
    ImpressionData seen{ad, placement};
    seen.Revenue = static_cast<float>(ad.Revenue);
    // The revenue must be set before this, because the JSON text is made from the fields as they
    // are now.
    seen.AllData = ToJson(seen);
    // The callback and the data are copied into the task, as both may change or go before the
    // worker runs it.
    PostToWorker([report = ImpressionDataReady, seen] { report(seen); });
}

// --- banners

void SimulatedAds::LoadBanner(const BannerSize& size, BannerPosition position, const std::string& placement) {
    RecordCall("loadBanner", {{"size", size.ToString()},
                              {"position", position == BannerPosition::Top ? "top" : "bottom"},
                              {"placement", placement}});
    if (banner && banner->view) banner->view->Object().Destroy();
    // A banner without a view is still waiting in FetchBanner. That coroutine will open the new
    // banner, so no second one is started.
    const bool isFetching = banner && !banner->view;
    banner = Banner{size, position, placement};
    if (!isFetching) FetchBanner();
}

Task<> SimulatedAds::FetchBanner() {
    AWAIT(Delay(configuration.BannerAdConfig.AdOpenDelay));
    // DestroyBanner may have removed the banner during the wait.
    if (!banner) co_return;
    if (Reply() == "empty" || Happens(configuration.BannerAdConfig.FailureRate)) {
        banner.reset();
        Events(AdUnitTypes::banner).LoadFailed(noFill);
        co_return;
    }
    banner->view = BannerView::Open(banner->size, banner->position);
    banner->view->Pressed.Add([this] { OpenBannerPage(); });
    Events(AdUnitTypes::banner).Available(MakeAd(AdUnitTypes::banner));
    // Checked again because a listener of the event above may have hidden or destroyed the banner.
    if (banner && !banner->isHidden) ShowBannerNow();
}

void SimulatedAds::ShowBannerNow() {
    // Needs a banner to be set. One that is already visible returns here, so displaying it twice
    // reports one impression.
    if (!banner->view || banner->view->Object().IsActiveSelf()) return;
    banner->view->Object().SetActive(true);
    ReportImpression(MakeAd(AdUnitTypes::banner), banner->placement);
}

void SimulatedAds::OpenBannerPage() {
    UnitEvents& events = Events(AdUnitTypes::banner);
    events.Clicked();
    if (Reply() == "leaves") return events.LeftApplication();
    const WeakRef<AdView> view = AdView::Open("Banner", {0, 0.5f, 0.3f, 0.8f}, 1);
    if (!view) return;
    // Captures the events by reference, so they must outlive the view.
    view->Closed.Add([&events] { events.Closed(); });
    events.Opened();
}

void SimulatedAds::DisplayBanner() {
    RecordCall("displayBanner");
    if (!banner) return;
    banner->isHidden = false;
    ShowBannerNow();
}

void SimulatedAds::HideBanner() {
    RecordCall("hideBanner");
    if (!banner) return;
    // Remembered even while the banner is loading, so that FetchBanner doesn't show it. LoadBanner
    // starts again with a visible one.
    banner->isHidden = true;
    if (banner->view) banner->view->Object().SetActive(false);
}

void SimulatedAds::DestroyBanner() {
    RecordCall("destroyBanner");
    if (banner && banner->view) banner->view->Object().Destroy();
    banner.reset();
}

}  // namespace brisklane
