/*
 * Keeps the start options in the device's preferences and turns the chosen player name into test
 * data. Player and AllPlayers share the data sets read from the ads configuration, so a set listed
 * by one can be found by the other.
 */
#include "store/ads/test_suite/AdStartOptions.h"

#include <algorithm>

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "engine/core/Singleton.h"
#include "engine/data/Preferences.h"
#include "foundation/build/DebugBuild.h"
#include "store/ads/library/AdConfiguration.h"

namespace brisklane {

namespace {

constexpr const char* playerKey = "AdvertsPlayer";
constexpr const char* manualKey = "AdvertsLoadedByHand";
constexpr const char* backfillKey = "AdvertsBackfill";

// Read only once, so that each test player keeps its id while the game is running.
struct DataSets : Singleton<DataSets> {
    std::vector<UserDataSet> all =
        FromJson<AdConfiguration>(Content::Text(AdConfiguration::path).value_or("{}")).UserDataSets;
};

}  // namespace

AdStartOptions AdStartOptions::Read() {
    // Without a saved value, backfill is on in release builds (default 1) and off in debug builds
    // (default 0).
    return {Preferences::GetText(playerKey), Preferences::GetInt(manualKey) == 1,
            Preferences::GetInt(backfillKey, !IsDebugBuild()) == 1};
}

void AdStartOptions::Save() const {
    Preferences::SetText(playerKey, player);
    Preferences::SetInt(manualKey, isLoadedManually);
    Preferences::SetInt(backfillKey, hasBackfill);
}

std::optional<AdUserData> AdStartOptions::Player() const {
    if (player.empty()) return {};
    std::vector<UserDataSet>& sets = DataSets::Instance().all;
    const auto found = std::ranges::find(sets, player, &UserDataSet::Name);
    // A saved name whose set no longer exists counts as no choice.
    return found == sets.end() ? std::nullopt : std::optional(found->Data());
}

std::vector<std::string> AdStartOptions::AllPlayers() {
    // The empty name comes first and stands for the real player, since Player returns nothing for
    // it.
    std::vector<std::string> names{""};
    for (const UserDataSet& set : DataSets::Instance().all) names.push_back(set.Name);
    return names;
}

}  // namespace brisklane
