/*
 * Gives the game one shared client for rankings: `PostScore` hands in a score, and the other
 * methods read the boards back as tasks that yield a record or a list.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

// Requests leaderboards of players and teams from the backend. After a failure, they return `nullopt`.
class QuvoLeaderboardManager : public engine::Singleton<QuvoLeaderboardManager> {
public:
    using Players = std::vector<LeaderboardResponseItem>;

    // Puts the score into the outbox instead of sending it directly, and returns what the outbox
    // reports for it.
    engine::Task<bool> PostScore(const LeaderboardPostRequestData& postRequestData);

    engine::Task<std::optional<LeaderboardResponseData>> GetGlobalLeaderboard();
    // The code becomes part of the path. It is escaped there, so pass it as it is.
    engine::Task<std::optional<LeaderboardResponseData>> GetCountryLeaderboard(const std::string& countryCode);
    engine::Task<std::optional<Players>> GetFriendsLeaderboard();
    engine::Task<std::optional<std::vector<TeamLeaderboardResponseItem>>> GetTeamsLeaderboard();
    engine::Task<std::optional<Players>> GetTeamMembersLeaderboard(const std::string& teamId);
    engine::Task<std::optional<TeamScoreResponse>> GetTeamScore(const std::string& teamId);
};

inline QuvoLeaderboardManager& LeaderboardClient() { return QuvoLeaderboardManager::Instance(); }

}  // namespace brisklane
