/*
 * Lets a tester load, show and cap adverts by name and read what came of it. Do looks up the
 * action and the placement and calls the matching method. Results arrive later, through callbacks,
 * coroutines and library events, and end up as lines in one short list. The describing methods
 * read the library's state afresh at each call.
 */
#include "store/adverts/test_suite/AdTestSuite.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>

#include "store/adverts/library/AdAdapterList.h"

namespace brisklane {

namespace {

constexpr std::size_t linesKept = 6;

// The name serves as the key too: LoadBanner finds the size and position again by comparing it
// with the chosen text, so the names must differ from each other.
struct BannerKind {
    BannerSize size;
    BannerPosition position;
    std::string Name() const { return size.Name + (position == BannerPosition::Top ? " top" : " bottom"); }
};

// Four sizes with two positions each give eight kinds, top before bottom within a size.
std::vector<BannerKind> BannerKinds() {
    std::vector<BannerKind> kinds;
    for (const BannerSize& size :
         {BannerSize::Standard(), BannerSize::Large(), BannerSize::Rectangle(), BannerSize::Smart()})
        for (const BannerPosition position : {BannerPosition::Top, BannerPosition::Bottom})
            kinds.push_back({size, position});
    return kinds;
}

}  // namespace

// Built at the first call and kept, so references and iterators into the list stay valid. Do
// relies on this when it compares an iterator from one call with the end from another.
const std::vector<AdTestSuite::Advert>& AdTestSuite::Adverts() {
    static const std::vector<Advert> all = [] {
        std::vector<Advert> adverts;
        for (const char* placement :
             {AdPlacement::FreeGems, AdPlacement::FreeBooster, AdPlacement::LivesRefill, AdPlacement::CoinDoubler,
              AdPlacement::BattlePassTicketDoubler, AdPlacement::RewardDoubler1, AdPlacement::RewardDoubler2,
              AdPlacement::RewardDoubler3})
            adverts.push_back({AdUnitTypes::rewarded_video, placement});
        // Gives four placements, in the order (1, 1), (1, 2), (2, 1), (2, 2).
        for (const int tier : {1, 2})
            for (const int advert : {1, 2})
                adverts.push_back({AdUnitTypes::rewarded_video, AdPlacement::ExtraMoves(tier, advert)});
        adverts.push_back({AdUnitTypes::interstitial, AdPlacement::LevelEndInterstitial});
        adverts.push_back({AdUnitTypes::banner, "Banner"});
        return adverts;
    }();
    return all;
}

// Keeps the order of BannerKinds. The names are made once, as the kinds do not change.
const std::vector<std::string>& AdTestSuite::Banners() {
    static const std::vector<std::string> names = [] {
        std::vector<std::string> made;
        for (const BannerKind& kind : BannerKinds()) made.push_back(kind.Name());
        return made;
    }();
    return names;
}

// The first answer is the empty word, which a Choice shows as "usual". The adapter list begins
// with an entry for none; it equals a default AdAdapter and is left out here.
std::vector<std::string> AdTestSuite::Answers() {
    std::vector<std::string> answers{"", "empty", "failed", "closed", "capped", "leaves"};
    for (const AdAdapter& adapter : AdAdapterList::Instance().Adapters)
        if (adapter != AdAdapter()) answers.push_back("from " + adapter.DisplayName());
    return answers;
}

AdTestSuite::AdTestSuite() {
    AdManager& library = AdManager::Instance();
    // Each handler keeps its own copy of the unit, since the loop variable is gone by the time an
    // event comes.
    for (const AdUnitTypes unit : allAdUnits) {
        AdEvents::Unit& events = library.Of(unit);
        events.OnAdRequested.Add(this, [this, unit] { Note(NameOf(unit) + " is being loaded"); });
        events.OnAdLoaded.Add(this, [this, unit](const AdInfo& info) {
            Note(Format("{0} has come from {1} in {2} ms", NameOf(unit), info.AdNetwork, info.LoadingTimeMS));
        });
        events.OnAdError.Add(this, [this, unit](const std::string& type, int code) {
            Note(Format("{0}: {1} {2}", NameOf(unit), type, code));
        });
    }
    library.OnAdImpressionSuccess.Add(this, [this](const ImpressionData& seen) {
        // The list gets a short line, while the log gets the full data, which would not fit there.
        Note(Format("{0} at {1} pays {2}", seen.AdUnit, seen.Placement, seen.Revenue));
        LogInfo("{}\n{}", seen.ToString(), seen.AllData);
    });
}

void AdTestSuite::Note(std::string line) {
    heard.push_back(std::move(line));
    // One line comes in at a time, so dropping one is enough: the seventh pushes out the first.
    if (heard.size() > linesKept) heard.pop_front();
}

// An unknown action or placement throws to the caller, as the text itself is wrong. An
// InvalidOperationException from the action, such as a library that is not initialised, becomes a
// line in the list instead.
void AdTestSuite::Do(const std::string& action, const std::string& placement) {
    // The keys are the exact words accepted, capital letter included; a new action needs an entry
    // here and a method that takes an Advert.
    static const std::map<std::string, void (AdTestSuite::*)(const Advert&)> actions{
        {"Load", &AdTestSuite::Load},   {"Show", &AdTestSuite::Show}, {"Cancel", &AdTestSuite::Cancel},
        {"Cap", &AdTestSuite::Cap},     {"Hide", &AdTestSuite::Hide}, {"Destroy", &AdTestSuite::Destroy},
        {"Check", &AdTestSuite::Check},
    };
    const auto known = actions.find(action);
    if (known == actions.end()) throw FormatException("\"" + action + "\" can't be done with an advert");
    // Compares only the placement, so each placement may stand in the list once; the unit comes
    // from the entry found.
    const auto advert = std::ranges::find(Adverts(), placement, &Advert::placement);
    if (advert == Adverts().end()) throw FormatException("there is no placement \"" + placement + "\"");
    try {
        (this->*known->second)(*advert);
    } catch (const InvalidOperationException& error) {
        Note(error.what());
    }
}

void AdTestSuite::Load(const Advert& advert) {
    if (advert.unit == AdUnitTypes::banner) {
        LoadBanner(advert.placement);
        return;
    }
    // A new source for each load, so its token is not shared with an earlier one and cannot
    // already be stopped.
    lastLoad = {};
    AdRequest request;
    request.Placement = advert.placement;
    request.Cancellation = lastLoad.get_token();
    // The advert is copied, as the response comes after this method has returned.
    request.ResponseCallback = [this, advert](const AdResponse& response) {
        const char* status = response.Status == ResponseStatus::Success ? "ready" : "timed out";
        Note(Format("{0}: {1} after {2} ms", advert.placement, status, response.ElapsedTimeMS));
    };
    AdManager::Instance().Request(advert.unit, std::move(request));
}

// The placement is taken by value so that it lives in the coroutine across the wait, when the
// caller's string may be gone.
Task<> AdTestSuite::LoadBanner(std::string placement) {
    const std::vector<BannerKind> kinds = BannerKinds();
    // The iterator points into the local kinds, which the coroutine keeps until it ends.
    const auto kind = std::ranges::find(kinds, banner, &BannerKind::Name);
    if (kind == kinds.end()) throw FormatException("there is no banner \"" + banner + "\"");
    try {
        const Task<BannerData> loading = AdManager::Instance().LoadBanner(placement, kind->size, kind->position);
        co_await loading;
        Note(placement + ": ready");
    } catch (const Exception& error) {
        Note(error.what());
    }
}

void AdTestSuite::Show(const Advert& advert) {
    if (advert.unit == AdUnitTypes::banner)
        AdManager::Instance().ShowBanner();
    else
        Play(advert);
}

// Show does not wait for this task, so errors are caught here and noted; otherwise the tester
// would not read of them. The advert is a copy for the same reason as in LoadBanner.
Task<> AdTestSuite::Play(Advert advert) {
    try {
        const Task<AdvertResult> playing = AdManager::Instance().Play(advert.unit, advert.placement);
        const AdvertResult result = co_await playing;
        Note(advert.placement + ": " + boost::describe::enum_to_string(result, ""));
    } catch (const Exception& error) {
        Note(error.what());
    }
}

// Works as a switch. If erase removes a rule, the placement is free again; if there was none,
// erase returns 0 and a rule that holds every time is put in.
void AdTestSuite::Cap(const Advert& advert) {
    auto& placements = AdManager::Instance().Capping.Placements;
    if (placements.erase(advert.placement) == 0) placements[advert.placement] = [] { return true; };
}

std::string AdTestSuite::Describe(const Advert& advert) const {
    const AdManager& library = AdManager::Instance();
    if (!library.IsInitialized()) return "not started";
    // Availability is asked for the whole unit, so all rewarded placements show the same word
    // here. Only the capping differs between them.
    std::string state = library.HasAdAvailable(advert.unit) ? "ready" : "none";
    // The game's rules are asked first, so the networks are named only when no rule of the game
    // holds the advert back.
    if (library.IsPlacementClientCapped(advert.unit, advert.placement))
        state += ", capped by the game";
    else if (library.IsCapped(advert.unit, advert.placement))
        state += ", capped by the networks";
    return state;
}

// Without a segment or a banner the text is just "Started". With a banner loaded for the placement
// "Banner" it becomes "Started, with a banner at Banner".
std::string AdTestSuite::DescribeLibrary() const {
    if (!AdManager::Instance().IsInitialized()) return "The adverts have not started";
    const std::string& segment = AdManager::Instance().SegmentName();
    const std::string started = segment.empty() ? "Started" : "Started for the " + segment;
    const std::optional<BannerData>& loaded = AdManager::Instance().GetLoadedBanner();
    return loaded ? started + ", with a banner at " + loaded->Placement : started;
}

}  // namespace brisklane
