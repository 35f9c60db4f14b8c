#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

// Requests leaderboards of players and teams from the backend. Callbacks are called once, on the main thread. After a
// failure, they receive `nullopt`.
class QuvoLeaderboardManager : public engine::Singleton<QuvoLeaderboardManager> {
public:
    template <class Record>
    using Callback = std::function<void(std::optional<Record>)>;
    using Players = std::vector<LeaderboardResponseItem>;

    engine::Task<bool> PostScore(const LeaderboardPostRequestData& postRequestData);

    void GetGlobalLeaderboard(Callback<LeaderboardResponseData> callback);
    void GetCountryLeaderboard(const std::string& countryCode, Callback<LeaderboardResponseData> callback);
    void GetFriendsLeaderboard(Callback<Players> callback);
    void GetTeamsLeaderboard(Callback<std::vector<TeamLeaderboardResponseItem>> callback);
    void GetTeamMembersLeaderboard(const std::string& teamId, Callback<Players> callback);
    // Unlike other callbacks, this one isn't called after a failure.
    void GetTeamScore(const std::string& teamId, std::function<void(int score)> callback);
};

inline QuvoLeaderboardManager& LeaderboardClient() { return QuvoLeaderboardManager::Instance(); }

}  // namespace brisklane
