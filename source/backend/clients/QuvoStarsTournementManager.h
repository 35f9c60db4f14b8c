#pragma once

#include <functional>
#include <optional>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// The star tournament. Every callback hears once, on the main thread; none (false) for any failure.
class QuvoStarsTournementManager : public engine::Singleton<QuvoStarsTournementManager> {
public:
    void GetTournamentDetails(std::function<void(std::optional<StarsTournamentResponse>)> callback);
    // Until the backend has answered the stars are its debt, and need no second post; the callback hears of the first
    // try.
    void PostScore(const StarsTournamentPostScoreRequest& postRequestData, std::function<void(bool)> callback);
    // The player is done with the tournament that has ended. The id says which one, so that a second try ends no other.
    void EndTournament(std::function<void(bool)> callback, const std::string& id = {});
};

}  // namespace brisklane
