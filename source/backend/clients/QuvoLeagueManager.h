#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// The player's league. Every callback hears once, on the main thread; none (false) for any failure.
class QuvoLeagueManager : public engine::Singleton<QuvoLeagueManager> {
public:
    void GetLeagueDetails(std::function<void(std::optional<LeagueResponse>)> callback);
    void GetLeagueScore(std::function<void(std::optional<std::vector<LeagueMemberData>>)> callback);
    // Until the backend has answered the stars are its debt, and need no second post; the callback hears of the first
    // try.
    void PostScore(LeaguePostScoreRequest postRequestData, std::function<void(bool)> callback);
    // The player is done with the league that has ended. The id says which one, so that a second try ends no other.
    void EndLeague(std::function<void(bool)> callback, const std::string& id = {});
};

}  // namespace brisklane
