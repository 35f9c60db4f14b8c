#pragma once

#include <optional>
#include <vector>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

// Requests for the player's league. After a failure, they return `nullopt` or false.
class QuvoLeagueManager : public engine::Singleton<QuvoLeagueManager> {
public:
    engine::Task<std::optional<LeagueResponse>> GetLeagueDetails();
    engine::Task<std::optional<std::vector<LeagueMemberData>>> GetLeagueScore();
    // Puts the stars into the outbox, so don't post them again after a failure. Returns the result of the first
    // attempt.
    engine::Task<bool> PostScore(LeaguePostScoreRequest postRequestData);
    // Tells the backend that the player has seen the result of a league. Pass the same new id at each attempt, so that
    // a repeated request can't end the next league.
    engine::Task<bool> EndLeague(const std::string& id = {});
};

inline QuvoLeagueManager& LeagueClient() { return QuvoLeagueManager::Instance(); }

}  // namespace brisklane
