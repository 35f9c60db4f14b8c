#include "sdk/SimulatedAds.h"

#include <algorithm>

#include "engine/core/Content.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/core/Records.h"
#include "engine/device/Device.h"
#include "sdk/AdSheet.h"

RECORD_JSON(brisklane::EditorAdConfiguration)

namespace brisklane {

namespace {

constexpr double secondsToInitialise = 0.5;
constexpr float secondsToOwnClose = 2;
constexpr std::string_view fromNetwork = "from ";

const AdError noFill{509, "No ads to show"};
const AdError cannotShow{510, "The ad can't be shown"};

// Uses a separate random generator, so that ads don't change the random numbers of the game's rules.
bool Happens(float rate) { return rate > 0 && rate > Random::Effects().Value(); }

}  // namespace

AdMediation& AdMediation::Instance() { return SimulatedAds::Instance(); }

SimulatedAds::SimulatedAds()
    : Simulation("adverts"),
      configuration(FromJson<EditorAdConfiguration>(Content::Text("phone/adverts").value_or("{}"))) {}

void SimulatedAds::SetMetaData(const std::string& key, const std::string& value) {
    Note("setMetaData", {{"key", key}, {"value", value}});
}
void SimulatedAds::SetUserId(const std::string& id) { Note("setUserId", {{"id", id}}); }
void SimulatedAds::SetConsent(bool given) { Note("setConsent", {{"given", given}}); }
void SimulatedAds::SetSegment(const Value::Map& player) {
    Note("setSegment", player);
    const Value* isPaying = player.Find("isPaying");
    segment = isPaying && *isPaying == Value(true) ? "payers" : "players";
}
void SimulatedAds::CallNetwork(const std::string& nativeClass, const std::string& method, const Value& argument) {
    Note(nativeClass + "." + method, {{"argument", argument}});
}
void SimulatedAds::SetManualLoadRewardedVideo() {
    Note("setManualLoadRewardedVideo");
    isLoadedByHand = true;
}
void SimulatedAds::SetAdaptersDebug(bool on) { Note("setAdaptersDebug", {{"on", on}}); }
void SimulatedAds::ShouldTrackNetworkState(bool on) { Note("shouldTrackNetworkState", {{"on", on}}); }
void SimulatedAds::ValidateIntegration() { Note("validateIntegration"); }
void SimulatedAds::OnApplicationPause(bool paused) { Note("onApplicationPause", {{"paused", paused}}); }

void SimulatedAds::Init(const std::string& key, const std::vector<AdUnitTypes>& units) {
    appKey = key;
    for (Stock& stock : stocks) stock.ad.reset();
    Value::List names;
    for (const AdUnitTypes unit : units) names.push_back(NameOf(unit));
    Note("init", {{"units", names}});
    Begin(units);
}

Task<> SimulatedAds::Begin(std::vector<AdUnitTypes> units) {
    AWAIT(Delay(secondsToInitialise));
    InitializationCompleted();
    SegmentReceived(segment);
    if (!isLoadedByHand && std::ranges::count(units, AdUnitTypes::rewarded_video)) Fetch(AdUnitTypes::rewarded_video);
}

// --- rewarded ads and interstitials

const EditorAdRequestConfiguration& SimulatedAds::Behaviour(AdUnitTypes unit) const {
    return unit == AdUnitTypes::interstitial ? configuration.InterstitialRequestConfig
                                             : configuration.RewardedAdRequestConfig;
}

void SimulatedAds::Load(AdUnitTypes unit) {
    Note("load", {{"unit", NameOf(unit)}});
    Fetch(unit);
}

Task<> SimulatedAds::Fetch(AdUnitTypes unit) {
    Stock& stock = StockOf(unit);
    if (stock.ad || stock.isFetching) co_return;
    stock.isFetching = true;
    const EditorAdRequestConfiguration& behaviour = Behaviour(unit);
    AWAIT(Delay(behaviour.RequestWaitTime));
    while (Answer() == "empty" || Happens(behaviour.FailureRate())) {
        Events(unit).LoadFailed(noFill);
        if (unit == AdUnitTypes::interstitial || isLoadedByHand) {
            stock.isFetching = false;
            co_return;
        }
        AWAIT(Delay(behaviour.RequestRestartDelay));
    }
    stock.isFetching = false;
    stock.ad = MakeAd(unit);
    Events(unit).Available(*stock.ad);
}

AdInfo SimulatedAds::MakeAd(AdUnitTypes unit) {
    AdInfo ad;
    ad.AuctionId = Format("auction_{0}", ++fetched);
    ad.AdUnit = NameOf(unit);
    ad.AdNetwork = Answer().starts_with(fromNetwork) ? Answer().substr(fromNetwork.size()) : "simulation";
    ad.InstanceName = "Default";
    ad.InstanceId = "0";
    ad.Country = Device::Facts().Region;
    ad.SegmentName = segment;
    ad.Precision = "RATE";
    ad.Revenue = 0.01;
    return ad;
}

bool SimulatedAds::IsAvailable(AdUnitTypes unit) const { return StockOf(unit).ad && Answer() != "empty"; }

bool SimulatedAds::IsPlacementCapped(AdUnitTypes unit, const std::string& placement) const {
    return Answer() == "capped" || Answer() == "capped " + placement ||
           (unit != AdUnitTypes::banner && Behaviour(unit).IsAdPlacementCapped(placement));
}

void SimulatedAds::Show(AdUnitTypes unit, const std::string& placement) {
    Note("show", {{"unit", NameOf(unit)}, {"placement", placement}});
    Present(unit, placement);
}

Task<> SimulatedAds::Present(AdUnitTypes unit, std::string placement) {
    AWAIT(Yield());
    const EditorAdRequestConfiguration& behaviour = Behaviour(unit);
    if (behaviour.AdOpenDelay > 0) AWAIT(Delay(behaviour.AdOpenDelay));
    const bool isRewarded = unit == AdUnitTypes::rewarded_video;
    const bool failsToEnd = Happens(behaviour.WatchFailureRate);
    WeakRef<AdSheet> sheet;
    if (IsAvailable(unit) && Answer() != "failed")
        sheet = AdSheet::Open(isRewarded ? "RewardedVideo" : "Interstitial",
                              isRewarded ? Color{0, 0, 1, 0.8f} : Color{1, 0, 1, 0.8f}, behaviour.WatchDuration);
    if (!sheet) {
        Events(unit).ShowFailed(cannotShow);
        co_return;
    }
    if (failsToEnd)
        sheet->FailAtEnd(behaviour.WatchFailureType == WatchFailure::ForceClose);
    else if (isRewarded)
        sheet->Finished.Add([this, unit, placement] { Events(unit).Rewarded({placement, "reward", 1}); });
    sheet->Closed.Add([this, unit] { Close(unit); });
    const AdInfo ad = *std::exchange(StockOf(unit).ad, {});
    Events(unit).Opened();
    ReportSeen(ad, placement);
    if (isRewarded) {
        Events(unit).Unavailable();
        if (!isLoadedByHand) Fetch(unit);
    }
    if (Answer() != "closed") co_return;
    AWAIT(Delay(secondsToOwnClose));
    if (sheet) sheet->Close();
}

Task<> SimulatedAds::Close(AdUnitTypes unit) {
    AWAIT(Delay(Behaviour(unit).AdClosedDelay));
    Events(unit).Closed();
}

void SimulatedAds::ReportSeen(const AdInfo& ad, const std::string& placement) const {
    if (!ImpressionDataReady) return;
    ImpressionData seen{ad, placement};
    seen.Revenue = static_cast<float>(ad.Revenue);
    seen.AllData = ToJson(seen);
    PostToWorker([report = ImpressionDataReady, seen] { report(seen); });
}

// --- banners

void SimulatedAds::LoadBanner(const BannerSize& size, BannerPosition position, const std::string& placement) {
    Note("loadBanner", {{"size", size.ToString()},
                        {"position", position == BannerPosition::Top ? "top" : "bottom"},
                        {"placement", placement}});
    if (banner && banner->sheet) banner->sheet->Object().Destroy();
    const bool isFetching = banner && !banner->sheet;
    banner = Banner{size, position, placement};
    if (!isFetching) FetchBanner();
}

Task<> SimulatedAds::FetchBanner() {
    AWAIT(Delay(configuration.BannerAdConfig.AdOpenDelay));
    if (!banner) co_return;
    if (Answer() == "empty" || Happens(configuration.BannerAdConfig.FailureRate)) {
        banner.reset();
        Events(AdUnitTypes::banner).LoadFailed(noFill);
        co_return;
    }
    banner->sheet = BannerSheet::Open(banner->size, banner->position);
    banner->sheet->Pressed.Add([this] { OpenWhatBannerLeadsTo(); });
    Events(AdUnitTypes::banner).Available(MakeAd(AdUnitTypes::banner));
    if (banner && !banner->isHidden) ShowBannerNow();
}

void SimulatedAds::ShowBannerNow() {
    if (!banner->sheet || banner->sheet->Object().IsActiveSelf()) return;
    banner->sheet->Object().SetActive(true);
    ReportSeen(MakeAd(AdUnitTypes::banner), banner->placement);
}

void SimulatedAds::OpenWhatBannerLeadsTo() {
    UnitEvents& events = Events(AdUnitTypes::banner);
    events.Clicked();
    if (Answer() == "leaves") return events.LeftApplication();
    const WeakRef<AdSheet> sheet = AdSheet::Open("Banner", {0, 0.5f, 0.3f, 0.8f}, 1);
    if (!sheet) return;
    sheet->Closed.Add([&events] { events.Closed(); });
    events.Opened();
}

void SimulatedAds::DisplayBanner() {
    Note("displayBanner");
    if (!banner) return;
    banner->isHidden = false;
    ShowBannerNow();
}

void SimulatedAds::HideBanner() {
    Note("hideBanner");
    if (!banner) return;
    banner->isHidden = true;
    if (banner->sheet) banner->sheet->Object().SetActive(false);
}

void SimulatedAds::DestroyBanner() {
    Note("destroyBanner");
    if (banner && banner->sheet) banner->sheet->Object().Destroy();
    banner.reset();
}

}  // namespace brisklane
