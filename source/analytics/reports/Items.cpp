// Lists of what the player gets, uses and owns, in the formats of both channels.
#include <boost/algorithm/string/case_conv.hpp>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/core/Json.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/Currencies.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {
namespace {

// The app platform has separate lists for tools and for boosters that are chosen before a level.
bool IsListed(BoostType booster, bool inGame) {
    // A booster whose `StartCount` is 0 appears in neither list.
    const BoostKind kind = BoostKindOf(booster);
    return kind.StartCount > 0 && kind.IsInGame == inGame;
}

// The enumerator's spelling becomes the item's name, so renaming an enumerator also changes the
// reports.
std::string NameOf(BoostType booster) { return boost::describe::enum_to_string(booster, ""); }
// The classic locale keeps the result independent of the language settings.
std::string LowerNameOf(BoostType booster) { return boost::to_lower_copy(NameOf(booster), std::locale::classic()); }

// Adds up the numbers, because a document may list an item twice.
void Add(ItemMap& items, const std::string& name, std::int64_t count) {
    // A value that is already present must be readable as an integer, because the result is used
    // unchecked. Counts of 2 and 3 under one name become a single entry of 5.
    const Value* present = items.Find(name);
    items.Set(name, count + (present ? *present->As<std::int64_t>() : 0));
}
// Leaves out counts of 0 or less, so that a list names only what was really given.
void AddIfAny(ItemMap& items, const std::string& name, int count) {
    if (count > 0) Add(items, name, count);
}

// Uses `Add`, so a listed booster with a count of 0 stays in the result.
ItemMap BoostersListed(const std::vector<BoostersCountData>& boosters, bool inGame) {
    ItemMap items;
    for (const auto& booster : boosters)
        if (IsListed(booster.BoosterType, inGame)) Add(items, NameOf(booster.BoosterType), booster.Count);
    return items;
}

// Sets every currency, even at 0, unlike `GetItemRewardJSON1`. `Given` is a pointer to a member of
// the reward, so a new entry in `Currencies()` is picked up here without further changes.
ItemMap CurrenciesIn(const GenericRewardData& reward) {
    ItemMap items;
    for (const Currency& currency : Currencies()) items.Set(currency.PipelineName, reward.*currency.Given);
    return items;
}

}  // namespace

std::string CustomAnalyticsEvent::GetItemRewardJSON1(const GenericRewardData& reward) {
    ItemMap items;
    for (const Currency& currency : Currencies()) AddIfAny(items, currency.PlatformName, reward.*currency.Given);
    return WriteJson(items);
}
std::string CustomAnalyticsEvent::GetItemRewardJSON2(const GenericRewardData& reward) {
    ItemMap items = BoostersListed(reward.Boosters, false);
    // For infinite boosters the value is a duration, not a count, and the prefix keeps the two
    // apart. For a listed booster, 2 pieces and a duration of 30 give two entries, 2 and 30.
    for (const auto& booster : reward.InfiniteBoosters)
        if (IsListed(booster.BoosterType, false))
            Add(items, "infinite_" + NameOf(booster.BoosterType), booster.Duration);
    return WriteJson(items);
}
std::string CustomAnalyticsEvent::GetItemRewardJSON3(const GenericRewardData& reward) {
    return WriteJson(BoostersListed(reward.Boosters, true));
}
std::string CustomAnalyticsEvent::GetItemRewardJSON4(const GenericRewardData& reward, int lives) {
    ItemMap items;
    // The first entry is a number of lives, the second a duration. Each is left out if it isn't
    // positive.
    AddIfAny(items, "LIVES", lives);
    AddIfAny(items, "infinite_lives", reward.InfiniteLivesDuration);
    return WriteJson(items);
}

std::string CustomAnalyticsEvent::GetItemBalanceJSON1() {
    ItemMap items;
    // `Owned` points to the member of the player's data that holds this currency. A balance of 0
    // is reported too.
    for (const Currency& currency : Currencies()) items.Set(currency.PlatformName, (Player().*currency.Owned).Get());
    return WriteJson(items);
}
std::string CustomAnalyticsEvent::GetItemBalanceJSON2() {
    return WriteJson(BoostersListed(Player().BoostersOwned(), false));
}
std::string CustomAnalyticsEvent::GetItemBalanceJSON3() {
    return WriteJson(BoostersListed(Player().BoostersOwned(), true));
}
std::string CustomAnalyticsEvent::GetItemBalanceJSON4() {
    return WriteJson(ItemMap{{"LIVES", Player().Lives.LivesCount.Get()}});
}

// The pipeline gets everything in one map with lower-case names. `IsListed` isn't applied, so
// boosters that are missing from the platform's lists do appear here.
ItemMap CustomAnalyticsEvent::GetItemReward(const GenericRewardData& reward, int lives) {
    ItemMap items = CurrenciesIn(reward);
    for (const auto& booster : reward.Boosters) Add(items, LowerNameOf(booster.BoosterType), booster.Count);
    for (const auto& booster : reward.InfiniteBoosters)
        Add(items, "infinite_" + LowerNameOf(booster.BoosterType), booster.Duration);
    AddIfAny(items, "infinite_lives", reward.InfiniteLivesDuration);
    // `Add` instead of `AddIfAny` keeps the key even if the number is 0.
    Add(items, "lives", lives);
    return items;
}

// Only the keys of `infiniteBoosters` matter. A booster found there gets the prefix, but its value
// is still the count used, not a duration as in rewards.
std::string CustomAnalyticsEvent::GetItemUseJSON2(const GenericRewardData& used,
                                                  const std::map<BoostType, int>& infiniteBoosters) {
    ItemMap items;
    for (const auto& booster : used.Boosters) {
        const bool isInfinite = infiniteBoosters.contains(booster.BoosterType);
        if (IsListed(booster.BoosterType, false))
            Add(items, (isInfinite ? "infinite_" : "") + NameOf(booster.BoosterType), booster.Count);
    }
    return WriteJson(items);
}

// Follows the same prefix rule as `GetItemUseJSON2`, but includes every booster and all
// currencies.
ItemMap CustomAnalyticsEvent::GetItemUse(const GenericRewardData& used,
                                         const std::map<BoostType, int>& infiniteBoosters) {
    ItemMap items = CurrenciesIn(used);
    for (const auto& booster : used.Boosters) {
        const bool isInfinite = infiniteBoosters.contains(booster.BoosterType);
        Add(items, (isInfinite ? "infinite_" : "") + LowerNameOf(booster.BoosterType), booster.Count);
    }
    // Used lives aren't known here; the 0 keeps the same key as in the reward and balance lists.
    Add(items, "lives", 0);
    return items;
}

ItemMap CustomAnalyticsEvent::GetItemBalance() {
    ItemMap items;
    for (const Currency& currency : Currencies()) items.Set(currency.PipelineName, (Player().*currency.Owned).Get());
    // Names are built as in `GetItemReward`, so an item has the same key in both lists.
    for (const auto& booster : Player().BoostersOwned()) Add(items, LowerNameOf(booster.BoosterType), booster.Count);
    Add(items, "lives", Player().Lives.LivesCount.Get());
    return items;
}

}  // namespace brisklane
