#pragma once

#include <optional>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

// Requests for the star tournament. After a failure, they return `nullopt` or false.
class QuvoStarsTournementManager : public engine::Singleton<QuvoStarsTournementManager> {
public:
    engine::Task<std::optional<StarsTournamentResponse>> GetTournamentDetails();
    // Puts the stars into the outbox, so don't post them again after a failure. Returns the result of the first
    // attempt.
    engine::Task<bool> PostScore(const StarsTournamentPostScoreRequest& postRequestData);
    // Tells the backend that the player has seen the result of a tournament. Pass the same new id at each attempt, so
    // that a repeated request can't end the next tournament.
    engine::Task<bool> EndTournament(const std::string& id = {});
};

inline QuvoStarsTournementManager& TournamentClient() { return QuvoStarsTournementManager::Instance(); }

}  // namespace brisklane
