/*
 * Plays the part of an advert network by noting requests, waiting for configured times and raising
 * the events that a network would raise. An advert is made in Fetch, kept in the stock of its
 * unit, and taken out by Present when its sheet has opened. Rewarded videos restock themselves
 * unless they are loaded by hand, while interstitials wait for a request. The banner has its own
 * path through LoadBanner, FetchBanner and ShowBannerNow. Answers are looked up after the waits,
 * so one that is changed meanwhile decides the outcome.
 */
#include "sdk/SimulatedAdverts.h"

#include <algorithm>

#include "engine/core/Content.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/core/Records.h"
#include "engine/device/Device.h"
#include "sdk/AdvertSheet.h"

RECORD_JSON(brisklane::EditorAdConfiguration)

namespace brisklane {

namespace {

constexpr double secondsToInitialise = 0.5;
constexpr float secondsToOwnClose = 2;
constexpr std::string_view fromNetwork = "from ";

const AdError noFill{509, "No ads to show"};
const AdError cannotShow{510, "The advert can't be shown"};

// The rules' draws stay as they are.
bool Happens(float rate) { return rate > 0 && rate > Random::Effects().Value(); }

}  // namespace

AdvertMediation& AdvertMediation::Instance() { return SimulatedAdverts::Instance(); }

// If there is no such content, "{}" stands in for it, so parsing still gets a JSON object.
SimulatedAdverts::SimulatedAdverts()
    : Simulation("adverts"),
      configuration(FromJson<EditorAdConfiguration>(Content::Text("phone/adverts").value_or("{}"))) {}

void SimulatedAdverts::SetMetaData(const std::string& key, const std::string& value) {
    Note("setMetaData", {{"key", key}, {"value", value}});
}
void SimulatedAdverts::SetUserId(const std::string& id) { Note("setUserId", {{"id", id}}); }
void SimulatedAdverts::SetConsent(bool given) { Note("setConsent", {{"given", given}}); }
void SimulatedAdverts::SetSegment(const Value::Map& player) {
    Note("setSegment", player);
    const Value* isPaying = player.Find("isPaying");
    // Only a value equal to true makes a payer. A player without the entry counts among the
    // "players".
    segment = isPaying && *isPaying == Value(true) ? "payers" : "players";
}
void SimulatedAdverts::CallNetwork(const std::string& nativeClass, const std::string& method, const Value& argument) {
    Note(nativeClass + "." + method, {{"argument", argument}});
}
void SimulatedAdverts::SetManualLoadRewardedVideo() {
    Note("setManualLoadRewardedVideo");
    // Stops three things: the first fetch in Begin, the retries in Fetch and the restocking in
    // Present.
    isLoadedByHand = true;
}
void SimulatedAdverts::SetAdaptersDebug(bool on) { Note("setAdaptersDebug", {{"on", on}}); }
void SimulatedAdverts::ShouldTrackNetworkState(bool on) { Note("shouldTrackNetworkState", {{"on", on}}); }
void SimulatedAdverts::ValidateIntegration() { Note("validateIntegration"); }
void SimulatedAdverts::OnApplicationPause(bool paused) { Note("onApplicationPause", {{"paused", paused}}); }

void SimulatedAdverts::Init(const std::string& key, const std::vector<AdUnitTypes>& units) {
    appKey = key;
    // Empties the stocks but doesn't cancel a running Fetch, which will still deliver its advert.
    for (Stock& stock : stocks) stock.advert.reset();
    Value::List names;
    for (const AdUnitTypes unit : units) names.push_back(NameOf(unit));
    Note("init", {{"units", names}});
    Begin(units);
}

// Owns its copy of the units, since Init only has a reference and returns while this waits.
Task<> SimulatedAdverts::Begin(std::vector<AdUnitTypes> units) {
    const Task<> starting = Delay(secondsToInitialise);
    co_await starting;
    InitializationCompleted();
    // Sends the segment as it is after the wait, not as it was when Init was called.
    SegmentReceived(segment);
    if (!isLoadedByHand && std::ranges::count(units, AdUnitTypes::rewarded_video)) Fetch(AdUnitTypes::rewarded_video);
}

// --- rewarded adverts and interstitials

const EditorAdRequestConfiguration& SimulatedAdverts::Behaviour(AdUnitTypes unit) const {
    // Anything but an interstitial gets the rewarded settings, so callers must keep banners away
    // from here.
    return unit == AdUnitTypes::interstitial ? configuration.InterstitialRequestConfig
                                             : configuration.RewardedAdRequestConfig;
}

void SimulatedAdverts::Load(AdUnitTypes unit) {
    Note("load", {{"unit", NameOf(unit)}});
    Fetch(unit);
}

Task<> SimulatedAdverts::Fetch(AdUnitTypes unit) {
    Stock& stock = StockOf(unit);
    // Guards against duplicates: a second request is dropped silently while an advert is in stock
    // or on its way.
    if (stock.advert || stock.isFetching) co_return;
    stock.isFetching = true;
    const EditorAdRequestConfiguration& behaviour = Behaviour(unit);
    const Task<> fetching = Delay(behaviour.RequestWaitTime);
    co_await fetching;
    // With the answer "empty" no random number is drawn. Otherwise each round draws anew, unless
    // the failure rate is 0 or less.
    while (Answer() == "empty" || Happens(behaviour.FailureRate())) {
        Events(unit).LoadFailed(noFill);
        if (unit == AdUnitTypes::interstitial || isLoadedByHand) {
            // The flag must be cleared on this way out too, or no later request for the unit could
            // start.
            stock.isFetching = false;
            co_return;
        }
        const Task<> resting = Delay(behaviour.RequestRestartDelay);
        co_await resting;
    }
    // The stock is filled and the flag cleared first, so listeners of the event already find the
    // advert available.
    stock.isFetching = false;
    stock.advert = MakeAdvert(unit);
    Events(unit).Available(*stock.advert);
}

AdInfo SimulatedAdverts::MakeAdvert(AdUnitTypes unit) {
    AdInfo advert;
    // Counts up before formatting: after two adverts of any unit, the next one is "auction_3".
    advert.AuctionId = Format("auction_{0}", ++fetched);
    advert.AdUnit = NameOf(unit);
    // For "from abc", what follows the prefix is "abc". Any other answer gives "simulation".
    advert.AdNetwork = Answer().starts_with(fromNetwork) ? Answer().substr(fromNetwork.size()) : "simulation";
    advert.InstanceName = "Default";
    advert.InstanceId = "0";
    advert.Country = Device::Facts().Region;
    advert.SegmentName = segment;
    advert.Precision = "RATE";
    advert.Revenue = 0.01;
    return advert;
}

// Both must hold: something in stock and an answer other than "empty". The stock itself isn't
// touched.
bool SimulatedAdverts::IsAvailable(AdUnitTypes unit) const { return StockOf(unit).advert && Answer() != "empty"; }

bool SimulatedAdverts::IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const {
    // The placement must match exactly: "capped shop" doesn't cap "shop2". The configuration is
    // asked only if the answer caps nothing.
    return Answer() == "capped" || Answer() == "capped " + placement ||
           (unit != AdUnitTypes::banner && Behaviour(unit).IsAdPlacementCapped(placement));
}

void SimulatedAdverts::Show(AdUnitTypes unit, const std::string& placement) {
    Note("show", {{"unit", NameOf(unit)}, {"placement", placement}});
    Present(unit, placement);
}

// The placement is copied, because it is used after the waits and in the reward handler.
Task<> SimulatedAdverts::Present(AdUnitTypes unit, std::string placement) {
    const Task<> frame = Yield();
    co_await frame;
    const EditorAdRequestConfiguration& behaviour = Behaviour(unit);
    if (behaviour.AdOpenDelay > 0) {
        const Task<> opening = Delay(behaviour.AdOpenDelay);
        co_await opening;
    }
    const bool isRewarded = unit == AdUnitTypes::rewarded_video;
    // Drawn before it's known whether a sheet opens, so a failed show uses up a random number too
    // if the rate is above 0.
    const bool failsToEnd = Happens(behaviour.WatchFailureRate);
    Ref<AdvertSheet> sheet;
    if (IsAvailable(unit) && Answer() != "failed")
        sheet = AdvertSheet::Open(isRewarded ? "RewardedVideo" : "Interstitial",
                                  isRewarded ? Color{0, 0, 1, 0.8f} : Color{1, 0, 1, 0.8f}, behaviour.WatchDuration);
    // Nothing has been taken from the stock yet, so a failed show doesn't cost the advert.
    if (!sheet) {
        Events(unit).ShowFailed(cannotShow);
        co_return;
    }
    // Either the failure or the reward is arranged, never both. An interstitial that doesn't fail
    // needs neither.
    if (failsToEnd)
        sheet->FailAtEnd(behaviour.WatchFailureType == WatchFailure::ForceClose);
    else if (isRewarded)
        sheet->Finished.Add([this, unit, placement] { Events(unit).Rewarded({placement, "reward", 1}); });
    sheet->Closed.Add([this, unit] { Close(unit); });
    // The stock has to be empty before Fetch is called below, as Fetch gives up when it finds an
    // advert. The local copy is still needed for the report.
    const AdInfo advert = *std::exchange(StockOf(unit).advert, {});
    Events(unit).Opened();
    ReportSeen(advert, placement);
    if (isRewarded) {
        Events(unit).Unavailable();
        if (!isLoadedByHand) Fetch(unit);
    }
    // For other answers the work ends here, and the handlers added above do the rest.
    if (Answer() != "closed") co_return;
    const Task<> running = Delay(secondsToOwnClose);
    co_await running;
    // The sheet may have been closed during the two seconds.
    if (sheet) sheet->Close();
}

// Started by the sheet's Closed event. The game hears of it only after the configured delay.
Task<> SimulatedAdverts::Close(AdUnitTypes unit) {
    const Task<> closing = Delay(Behaviour(unit).AdClosedDelay);
    co_await closing;
    Events(unit).Closed();
}

void SimulatedAdverts::ReportSeen(const AdInfo& advert, const std::string& placement) const {
    // Without a listener there is no report to prepare.
    if (!ImpressionDataReady) return;
    ImpressionData seen{advert, placement};
    seen.Revenue = static_cast<float>(advert.Revenue);
    // Comes after the revenue is converted, so that the text contains the converted value.
    seen.AllData = ToJson(seen);
    // Captures copies, because the task can outlast this call and its arguments.
    PostToWorker([report = ImpressionDataReady, seen] { report(seen); });
}

// --- the banner

void SimulatedAdverts::LoadBanner(const BannerSize& size, BannerPosition position, const std::string& placement) {
    Note("loadBanner", {{"size", size.ToString()},
                        {"position", position == BannerPosition::Top ? "top" : "bottom"},
                        {"placement", placement}});
    if (banner && banner->sheet) banner->sheet->Object().Destroy();
    // True while an earlier request is still waiting. Replacing the banner's data is then enough,
    // because the waiting FetchBanner reads size, position and placement only after its delay.
    const bool isFetching = banner && !banner->sheet;
    banner = Banner{size, position, placement};
    if (!isFetching) FetchBanner();
}

Task<> SimulatedAdverts::FetchBanner() {
    const Task<> fetching = Delay(configuration.BannerAdConfig.AdOpenDelay);
    co_await fetching;
    // The banner may have been destroyed while this waited. It then ends without an event.
    if (!banner) co_return;
    if (Answer() == "empty" || Happens(configuration.BannerAdConfig.FailureRate)) {
        // Removed before the event, so a listener can ask for a new banner and have a new fetch
        // started.
        banner.reset();
        Events(AdUnitTypes::banner).LoadFailed(noFill);
        co_return;
    }
    banner->sheet = BannerSheet::Open(banner->size, banner->position);
    banner->sheet->Pressed.Add([this] { OpenWhatBannerLeadsTo(); });
    Events(AdUnitTypes::banner).Available(MakeAdvert(AdUnitTypes::banner));
    // The listeners of Available run first and may have hidden or destroyed the banner.
    if (banner && !banner->isHidden) ShowBannerNow();
}

void SimulatedAdverts::ShowBannerNow() {
    // Callers make sure that there is a banner. While it loads there is nothing to show, and a
    // visible one isn't reported again.
    if (!banner->sheet || banner->sheet->Object().IsActiveSelf()) return;
    banner->sheet->Object().SetActive(true);
    ReportSeen(MakeAdvert(AdUnitTypes::banner), banner->placement);
}

void SimulatedAdverts::OpenWhatBannerLeadsTo() {
    UnitEvents& events = Events(AdUnitTypes::banner);
    events.Clicked();
    // Leaving the game opens no sheet, so neither Opened nor Closed follows.
    if (Answer() == "leaves") return events.LeftApplication();
    const Ref<AdvertSheet> sheet = AdvertSheet::Open("Banner", {0, 0.5f, 0.3f, 0.8f}, 1);
    if (!sheet) return;
    sheet->Closed.Add([&events] { events.Closed(); });
    events.Opened();
}

void SimulatedAdverts::DisplayBanner() {
    Note("displayBanner");
    if (!banner) return;
    banner->isHidden = false;
    ShowBannerNow();
}

void SimulatedAdverts::HideBanner() {
    Note("hideBanner");
    if (!banner) return;
    // Kept in the banner, so hiding also works before the sheet exists. A banner loaded later
    // starts unhidden.
    banner->isHidden = true;
    if (banner->sheet) banner->sheet->Object().SetActive(false);
}

void SimulatedAdverts::DestroyBanner() {
    Note("destroyBanner");
    if (banner && banner->sheet) banner->sheet->Object().Destroy();
    banner.reset();
}

}  // namespace brisklane
