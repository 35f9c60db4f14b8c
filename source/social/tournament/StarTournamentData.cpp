/*
 * Keeps a single tournament as JSON in the preferences, so each save replaces the one before.
 */
#include "social/tournament/StarTournamentData.h"

#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/Preferences.h"
#include "game/profile/SavedRecord.h"

RECORD_JSON(brisklane::StarTournamentData)

namespace brisklane {

using namespace engine;

constexpr const char* savedTournament = "LocalStarCurrentTournament";

std::optional<StarTournamentData> StarTournamentData::GenerateFromSave() {
    const std::string text = Preferences::GetText(savedTournament);
    if (!text.empty()) LogInfo("{} {}", savedTournament, text);
    auto saved = ReadSavedRecord<StarTournamentData>(savedTournament, text);
    // Other code only checks whether `GroupData` is set to learn if the player takes part, so an
    // empty group must not remain.
    if (saved && saved->GroupData && saved->GroupData->Players.empty()) saved->GroupData.reset();
    return saved;
}

void StarTournamentData::SaveLocalCurrentTournament(const StarTournamentData& data) {
    Preferences::SetText(savedTournament, ToJson(data));
    Preferences::Save();  // save now: stars won offline only count if the tournament is known
}

// Unlike the method above, this leaves `Preferences::Save` to the caller.
void StarTournamentData::ClearLocalCurrentTournament() { Preferences::Delete(savedTournament); }

}  // namespace brisklane
