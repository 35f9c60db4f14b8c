#include "backend/clients/QuvoLeaderboardManager.h"

#include "backend/session/BackendCall.h"
#include "backend/session/Outbox.h"
#include "foundation/network/UriExtensions.h"

namespace brisklane {
namespace {

std::string Board(const std::string& of) { return "/v1.0/leaderboard/" + UriExtensions::EscapeDataString(of); }
std::string TeamBoard(const std::string& teamId) {
    return Board("teams") + "/" + UriExtensions::EscapeDataString(teamId);
}

}  // namespace

Task<bool> QuvoLeaderboardManager::PostScore(const LeaderboardPostRequestData& postRequestData) {
    return Outbox::Instance().Enqueue(OutboxKind::Score, ToJson(postRequestData));
}

void QuvoLeaderboardManager::GetGlobalLeaderboard(Callback<LeaderboardResponseData> callback) {
    Fetch<LeaderboardResponseData>({"GetGlobalLeaderboard", "GET", Board("global") + "/players"}, std::move(callback));
}

void QuvoLeaderboardManager::GetCountryLeaderboard(const std::string& countryCode,
                                                   Callback<LeaderboardResponseData> callback) {
    Fetch<LeaderboardResponseData>({"GetCountryLeaderboard", "GET", Board(countryCode) + "/players"},
                                   std::move(callback));
}

void QuvoLeaderboardManager::GetFriendsLeaderboard(Callback<Players> callback) {
    Fetch<Players>({"GetFriendsLeaderboard", "GET", Board("friends")}, std::move(callback));
}

void QuvoLeaderboardManager::GetTeamsLeaderboard(Callback<std::vector<TeamLeaderboardResponseItem>> callback) {
    Fetch<std::vector<TeamLeaderboardResponseItem>>({"GetTeamsLeaderboard", "GET", Board("global") + "/teams"},
                                                    std::move(callback));
}

void QuvoLeaderboardManager::GetTeamMembersLeaderboard(const std::string& teamId, Callback<Players> callback) {
    Fetch<Players>({"GetTeamMembersLeaderboard", "GET", TeamBoard(teamId) + "/members"}, std::move(callback));
}

void QuvoLeaderboardManager::GetTeamScore(const std::string& teamId, std::function<void(int)> callback) {
    Fetch<TeamScoreResponse>({"GetTeamScore", "GET", TeamBoard(teamId)},
                             [callback = std::move(callback)](const std::optional<TeamScoreResponse>& team) {
                                 if (team && callback) callback(team->score);
                             });
}

}  // namespace brisklane
