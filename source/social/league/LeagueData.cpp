#include "social/league/LeagueData.h"

#include "engine/core/Records.h"
#include "engine/data/Preferences.h"
#include "social/tournament/SavedRecord.h"

RECORD_JSON(brisklane::LeagueData)
RECORD_JSON(std::optional<brisklane::LeagueData>)

namespace brisklane {

using namespace engine;

constexpr const char* savedLeague = "LocalLeagueData";

std::optional<LeagueData> LeagueData::LoadLeagueData() {
    return ReadSaved<LeagueData>(savedLeague, Preferences::GetText(savedLeague));
}

void LeagueData::SaveLeagueData(const LeagueData& data) {
    Preferences::SetText(savedLeague, ToJson(data));
    Preferences::Save();
}

void LeagueData::ClearLocalLeagueData() {
    LogInfo("LeagueManager - ClearLocalLeagueData");
    Preferences::Delete(savedLeague);
    Preferences::Delete("LocalOldLeagueData");  // written by early versions
}

}  // namespace brisklane
