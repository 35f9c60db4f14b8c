#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// Requests for the player's league. Every callback is called once, on the main thread. After a failure, it receives
// `nullopt` or false.
class QuvoLeagueManager : public engine::Singleton<QuvoLeagueManager> {
public:
    void GetLeagueDetails(std::function<void(std::optional<LeagueResponse>)> callback);
    void GetLeagueScore(std::function<void(std::optional<std::vector<LeagueMemberData>>)> callback);
    // Puts the stars into the outbox, so don't post them again after a failure. The callback receives the result of the
    // first attempt.
    void PostScore(LeaguePostScoreRequest postRequestData, std::function<void(bool)> callback);
    // Tells the backend that the player has seen the result of a league. Pass the same new id at each attempt, so that
    // a repeated request can't end the next league.
    void EndLeague(std::function<void(bool)> callback, const std::string& id = {});
};

inline QuvoLeagueManager& LeagueClient() { return QuvoLeagueManager::Instance(); }

}  // namespace brisklane
