/*
 * Runs ad actions by name and records what comes of them. Do looks up the action and the placement
 * and calls the matching method, which doesn't wait for an ad to load or finish. Replies, results
 * and errors go through AddEvent into a short list, next to the library events that the
 * constructor subscribes to. The texts about the current state are made anew from the library on
 * each call.
 */
#include "store/ads/test_suite/AdTestSuite.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>

#include "store/ads/library/AdAdapterList.h"

namespace brisklane {

namespace {

constexpr std::size_t maxRecentEvents = 6;

struct BannerKind {
    BannerSize size;
    BannerPosition position;
    std::string Name() const { return size.Name + (position == BannerPosition::Top ? " top" : " bottom"); }
};

// Four sizes with two positions each make eight kinds. Banners takes its names from here and
// LoadBanner searches the same list, so the two can't drift apart.
std::vector<BannerKind> BannerKinds() {
    std::vector<BannerKind> kinds;
    for (const BannerSize& size :
         {BannerSize::Standard(), BannerSize::Large(), BannerSize::Rectangle(), BannerSize::Smart()})
        for (const BannerPosition position : {BannerPosition::Top, BannerPosition::Bottom})
            kinds.push_back({size, position});
    return kinds;
}

}  // namespace

// Built once, on the first call: 8 fixed rewarded placements, 4 for extra moves (two tiers with
// two ads each), an interstitial and a banner, 14 in all. Do finds an ad by its placement alone,
// so a placement must not appear twice.
const std::vector<AdTestSuite::Ad>& AdTestSuite::Ads() {
    static const std::vector<Ad> all = [] {
        std::vector<Ad> ads;
        for (const char* placement :
             {AdPlacement::FreeGems, AdPlacement::FreeBooster, AdPlacement::LivesRefill, AdPlacement::CoinDoubler,
              AdPlacement::BattlePassTicketDoubler, AdPlacement::RewardDoubler1, AdPlacement::RewardDoubler2,
              AdPlacement::RewardDoubler3})
            ads.push_back({AdUnitTypes::rewarded_video, placement});
        for (const int tier : {1, 2})
            for (const int ad : {1, 2}) ads.push_back({AdUnitTypes::rewarded_video, AdPlacement::ExtraMoves(tier, ad)});
        ads.push_back({AdUnitTypes::interstitial, AdPlacement::LevelEndInterstitial});
        ads.push_back({AdUnitTypes::banner, "Banner"});
        return ads;
    }();
    return all;
}

const std::vector<std::string>& AdTestSuite::Banners() {
    static const std::vector<std::string> names = [] {
        std::vector<std::string> made;
        for (const BannerKind& kind : BannerKinds()) made.push_back(kind.Name());
        return made;
    }();
    return names;
}

std::vector<std::string> AdTestSuite::Replies() {
    std::vector<std::string> replies{"", "empty", "failed", "closed", "capped", "leaves"};
    for (const AdAdapter& adapter : AdAdapterList::Instance().Adapters)
        if (adapter != AdAdapter()) replies.push_back("from " + adapter.DisplayName());
    return replies;
}

AdTestSuite::AdTestSuite() {
    AdManager& library = AdManager::Instance();
    for (const AdUnitTypes unit : allAdUnits) {
        AdEvents::Unit& events = library.Of(unit);
        events.OnAdRequested.Add(this, [this, unit] { AddEvent(NameOf(unit) + " is being loaded"); });
        events.OnAdLoaded.Add(this, [this, unit](const AdInfo& info) {
            AddEvent(Format("{0} loaded from {1} in {2} ms", NameOf(unit), info.AdNetwork, info.LoadingTimeMS));
        });
        events.OnAdError.Add(this, [this, unit](const std::string& type, int code) {
            AddEvent(Format("{0}: {1} {2}", NameOf(unit), type, code));
        });
    }
    library.OnAdImpressionSuccess.Add(this, [this](const ImpressionData& seen) {
        AddEvent(Format("{0} at {1} earned {2}", seen.AdUnit, seen.Placement, seen.Revenue));
        LogInfo("{}\n{}", seen.ToString(), seen.AllData);
    });
}

void AdTestSuite::AddEvent(std::string line) {
    recentEvents.push_back(std::move(line));
    // Each call adds one line, so dropping one is enough: the seventh pushes out the first.
    if (recentEvents.size() > maxRecentEvents) recentEvents.pop_front();
}

// Both names are checked before anything runs, and a FormatException for either reaches the
// caller. An InvalidOperationException thrown by the action itself becomes a line in the events
// instead.
void AdTestSuite::Do(const std::string& action, const std::string& placement) {
    static const std::map<std::string, void (AdTestSuite::*)(const Ad&)> actions{
        {"Load", &AdTestSuite::Load},   {"Show", &AdTestSuite::Show}, {"Cancel", &AdTestSuite::Cancel},
        {"Cap", &AdTestSuite::Cap},     {"Hide", &AdTestSuite::Hide}, {"Destroy", &AdTestSuite::Destroy},
        {"Check", &AdTestSuite::Check},
    };
    const auto known = actions.find(action);
    if (known == actions.end()) throw FormatException("\"" + action + "\" is not an action for ads");
    const auto ad = std::ranges::find(Ads(), placement, &Ad::placement);
    if (ad == Ads().end()) throw FormatException("there is no placement \"" + placement + "\"");
    try {
        (this->*known->second)(*ad);
    } catch (const InvalidOperationException& error) {
        AddEvent(error.what());
    }
}

void AdTestSuite::Load(const Ad& ad) {
    if (ad.unit == AdUnitTypes::banner) {
        LoadBanner(ad.placement);
        return;
    }
    // Each load gets a new source, because a stop request can't be taken back: after Cancel,
    // tokens of the old source stay stopped. Cancel therefore reaches only the latest load.
    lastLoad = {};
    AdRequest request;
    request.Placement = ad.placement;
    request.Cancellation = lastLoad.get_token();
    request.ResponseCallback = [this, ad](const AdResponse& response) {
        const char* status = response.Status == ResponseStatus::Success ? "ready" : "timed out";
        AddEvent(Format("{0}: {1} after {2} ms", ad.placement, status, response.ElapsedTimeMS));
    };
    AdManager::Instance().Request(ad.unit, std::move(request));
}

// The placement is copied, because Load doesn't wait for the task and its own argument may be gone
// by the end. `kind` points into `kinds`, which has to stay alive across the wait.
Task<> AdTestSuite::LoadBanner(std::string placement) {
    const std::vector<BannerKind> kinds = BannerKinds();
    const auto kind = std::ranges::find(kinds, banner, &BannerKind::Name);
    if (kind == kinds.end()) throw FormatException("there is no banner \"" + banner + "\"");
    try {
        AWAIT(AdManager::Instance().LoadBanner(placement, kind->size, kind->position));
        AddEvent(placement + ": ready");
    } catch (const Exception& error) {
        AddEvent(error.what());
    }
}

void AdTestSuite::Show(const Ad& ad) {
    if (ad.unit == AdUnitTypes::banner)
        AdManager::Instance().ShowBanner();
    else
        Play(ad);
}

// Show doesn't wait for this task, so the ad is copied, and errors become events here instead of
// reaching Do.
Task<> AdTestSuite::Play(Ad ad) {
    try {
        const AdResult result = AWAIT(AdManager::Instance().Play(ad.unit, ad.placement));
        AddEvent(ad.placement + ": " + boost::describe::enum_to_string(result, ""));
    } catch (const Exception& error) {
        AddEvent(error.what());
    }
}

void AdTestSuite::Cap(const Ad& ad) {
    auto& placements = AdManager::Instance().Capping.Placements;
    // `erase` returns how many rules it removed. With 1, the placement had a rule, which is now
    // gone; with 0, it had none and gets one that caps it every time.
    if (placements.erase(ad.placement) == 0) placements[ad.placement] = [] { return true; };
}

std::string AdTestSuite::Describe(const Ad& ad) const {
    const AdManager& library = AdManager::Instance();
    if (!library.IsInitialized()) return "not started";
    // Loading and capping are judged separately, so "ready, capped by the game" is possible. The
    // game's cap is asked first and hides one by the networks.
    std::string state = library.HasAdAvailable(ad.unit) ? "ready" : "none";
    if (library.IsPlacementClientCapped(ad.unit, ad.placement))
        state += ", capped by the game";
    else if (library.IsCapped(ad.unit, ad.placement))
        state += ", capped by the networks";
    return state;
}

std::string AdTestSuite::DescribeLibrary() const {
    if (!AdManager::Instance().IsInitialized()) return "Ads have not started";
    const std::string& segment = AdManager::Instance().SegmentName();
    // With a segment named "payers" and a banner loaded at "Banner", the result is "Started for
    // the payers, with a banner at Banner".
    const std::string started = segment.empty() ? "Started" : "Started for the " + segment;
    const std::optional<BannerData>& loaded = AdManager::Instance().GetLoadedBanner();
    return loaded ? started + ", with a banner at " + loaded->Placement : started;
}

}  // namespace brisklane
