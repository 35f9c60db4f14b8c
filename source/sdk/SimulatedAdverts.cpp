#include "sdk/SimulatedAdverts.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/device/Device.h"
#include "sdk/AdvertSheet.h"

namespace brisklane {

namespace {

constexpr double secondsToInitialise = 0.5;
constexpr double secondsToFetch = 3;
constexpr double secondsToNextTry = 30;  // when no network had one
constexpr float secondsToWatch = 5;
constexpr float secondsToOwnClose = 2;

const AdvertMediation::Failure noFill{509, "No ads to show"};
const AdvertMediation::Failure cannotShow{510, "The advert can't be shown"};

std::string NameOf(AdUnitTypes unit) { return unit == AdUnitTypes::interstitial ? "interstitial" : "rewarded_video"; }

}  // namespace

AdvertMediation& AdvertMediation::Instance() { return SimulatedAdverts::Instance(); }

void SimulatedAdverts::SetMetaData(const std::string& key, const std::string& value) {
    Note("setMetaData", {{"key", key}, {"value", value}});
}
void SimulatedAdverts::SetUserId(const std::string& id) { Note("setUserId", {{"id", id}}); }
void SimulatedAdverts::SetConsent(bool given) { Note("setConsent", {{"given", given}}); }
void SimulatedAdverts::SetSegment(const Value::Map& segment) { Note("setSegment", segment); }
void SimulatedAdverts::CallNetwork(const std::string& nativeClass, const std::string& method, const Value& argument) {
    Note(nativeClass + "." + method, {{"argument", argument}});
}
void SimulatedAdverts::SetAdaptersDebug(bool on) { Note("setAdaptersDebug", {{"on", on}}); }
void SimulatedAdverts::ShouldTrackNetworkState(bool on) { Note("shouldTrackNetworkState", {{"on", on}}); }
void SimulatedAdverts::ValidateIntegration() { Note("validateIntegration"); }
void SimulatedAdverts::OnApplicationPause(bool paused) { Note("onApplicationPause", {{"paused", paused}}); }

void SimulatedAdverts::Init(const std::string& key, const std::vector<AdUnitTypes>& units) {
    appKey = key;
    Value::List names;
    for (const AdUnitTypes unit : units) names.push_back(NameOf(unit));
    Note("init", {{"units", names}});
    Begin(units);
}

Task<> SimulatedAdverts::Begin(std::vector<AdUnitTypes> units) {
    const Task<> starting = Delay(secondsToInitialise);
    co_await starting;
    InitializationCompleted();
    if (std::ranges::count(units, AdUnitTypes::rewarded_video)) Fetch(AdUnitTypes::rewarded_video);
}

void SimulatedAdverts::LoadInterstitial() {
    Note("loadInterstitial");
    Fetch(AdUnitTypes::interstitial);
}

Task<> SimulatedAdverts::Fetch(AdUnitTypes unit) {
    Stock& stock = StockOf(unit);
    if (stock.advert || stock.isFetching) co_return;
    stock.isFetching = true;
    const Task<> fetching = Delay(secondsToFetch);
    co_await fetching;
    while (Answer() == "empty") {
        Events(unit).LoadFailed(noFill);
        if (unit == AdUnitTypes::interstitial) {
            stock.isFetching = false;
            co_return;
        }
        const Task<> resting = Delay(secondsToNextTry);
        co_await resting;
    }
    stock.isFetching = false;
    stock.advert = Advert{.Unit = unit,
                          .AuctionId = Format("auction_{0}", ++fetched),
                          .Network = "simulation",
                          .InstanceName = "Default",
                          .InstanceId = "0",
                          .Country = Device::Facts().Region,
                          .Revenue = 0.01,
                          .Precision = "RATE"};
    Events(unit).Available(*stock.advert);
}

bool SimulatedAdverts::IsAvailable(AdUnitTypes unit) const { return StockOf(unit).advert && Answer() != "empty"; }

bool SimulatedAdverts::IsPlacementCapped(AdUnitTypes, const std::string& placement) const {
    return Answer() == "capped" || Answer() == "capped " + placement;
}

void SimulatedAdverts::Show(AdUnitTypes unit, const std::string& placement) {
    Note("show", {{"unit", NameOf(unit)}, {"placement", placement}});
    Present(unit, placement);
}

Task<> SimulatedAdverts::Present(AdUnitTypes unit, std::string placement) {
    co_await Yield();
    const bool isRewarded = unit == AdUnitTypes::rewarded_video;
    UnitEvents& events = Events(unit);
    Ref<AdvertSheet> sheet;
    if (IsAvailable(unit) && Answer() != "failed")
        sheet = AdvertSheet::Open(isRewarded ? "RewardedVideo" : "Interstitial",
                                  isRewarded ? Color{0, 0, 1, 0.8f} : Color{1, 0, 1, 0.8f}, secondsToWatch);
    if (!sheet) {
        events.ShowFailed(cannotShow);
        co_return;
    }
    if (isRewarded) sheet->Finished.Add([&events] { events.Rewarded(); });
    sheet->Closed.Add([&events] { events.Closed(); });
    const Advert advert = *std::exchange(StockOf(unit).advert, {});
    events.Opened();
    ImpressionDataReady(advert, placement);
    if (isRewarded) {
        events.Unavailable();
        Fetch(unit);
    }
    if (Answer() != "closed") co_return;
    const Task<> running = Delay(secondsToOwnClose);
    co_await running;
    if (sheet) sheet->Close();
}

}  // namespace brisklane
