/*
 * Keeps one league as JSON text under a single preference key, so that saving replaces the league
 * stored before. The text includes the levels of the stages, which therefore needn't be drawn
 * again offline.
 */
#include "social/league/LeagueData.h"

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/Preferences.h"
#include "game/profile/SavedRecord.h"

RECORD_JSON(brisklane::LeagueData)

namespace brisklane {

using namespace engine;

constexpr const char* savedLeague = "LocalLeagueData";

std::optional<LeagueData> LeagueData::LoadLeagueData() {
    const std::string text = Preferences::GetText(savedLeague);
    LogInfo("{} {}", savedLeague, text);
    return ReadSavedRecord<LeagueData>(savedLeague, text);
}

void LeagueData::SaveLeagueData(const LeagueData& data) {
    Preferences::SetText(savedLeague, ToJson(data));
    Preferences::Save();
}

void LeagueData::ClearLocalLeagueData() {
    LogInfo("LeagueManager - ClearLocalLeagueData");
    // Unlike saving, this doesn't call Preferences::Save. LeagueManager::ClearLocalData does so
    // afterwards.
    Preferences::Delete(savedLeague);
    Preferences::Delete("LocalOldLeagueData");  // written by early versions
}

}  // namespace brisklane
