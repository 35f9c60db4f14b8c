#pragma once

#include <functional>
#include <optional>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// Requests for the star tournament. Every callback is called once, on the main thread. After a failure, it receives
// `nullopt` or false.
class QuvoStarsTournementManager : public engine::Singleton<QuvoStarsTournementManager> {
public:
    void GetTournamentDetails(std::function<void(std::optional<StarsTournamentResponse>)> callback);
    // Puts the stars into the outbox, so don't post them again after a failure. The callback receives the result of the
    // first attempt.
    void PostScore(const StarsTournamentPostScoreRequest& postRequestData, std::function<void(bool)> callback);
    // Tells the backend that the player has seen the result of a tournament. Pass the same new id at each attempt, so
    // that a repeated request can't end the next tournament.
    void EndTournament(std::function<void(bool)> callback, const std::string& id = {});
};

inline QuvoStarsTournementManager& TournamentClient() { return QuvoStarsTournementManager::Instance(); }

}  // namespace brisklane
