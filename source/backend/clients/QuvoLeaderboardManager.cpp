/*
 * Builds the paths of the leaderboard requests and lets `Fetch` turn the replies into records,
 * while scores go into the outbox instead. The variable parts of a path pass through `Board` or
 * `TeamBoard`, which escape them, so callers hand over plain ids.
 */
#include "backend/clients/QuvoLeaderboardManager.h"

#include "backend/session/BackendCall.h"
#include "backend/session/Outbox.h"
#include "foundation/network/UriExtensions.h"

namespace brisklane {
namespace {

// Escaping keeps the value within one segment: "a/b" gives "/v1.0/leaderboard/a%2Fb".
std::string Board(const std::string& of) { return "/v1.0/leaderboard/" + UriExtensions::EscapeDataString(of); }
// For the team "7", this gives "/v1.0/leaderboard/teams/7", to which the request for members adds
// "/members".
std::string TeamBoard(const std::string& teamId) {
    return Board("teams") + "/" + UriExtensions::EscapeDataString(teamId);
}

}  // namespace

Task<bool> QuvoLeaderboardManager::PostScore(const LeaderboardPostRequestData& postRequestData) {
    return Outbox::Instance().Enqueue(OutboxKind::Score, ToJson(postRequestData));
}

Task<std::optional<LeaderboardResponseData>> QuvoLeaderboardManager::GetGlobalLeaderboard() {
    return Fetch<LeaderboardResponseData>({"GetGlobalLeaderboard", "GET", Board("global") + "/players"});
}

Task<std::optional<LeaderboardResponseData>> QuvoLeaderboardManager::GetCountryLeaderboard(
    const std::string& countryCode) {
    // The country code stands where the worldwide board has "global", so it mustn't be empty.
    return Fetch<LeaderboardResponseData>({"GetCountryLeaderboard", "GET", Board(countryCode) + "/players"});
}

Task<std::optional<QuvoLeaderboardManager::Players>> QuvoLeaderboardManager::GetFriendsLeaderboard() {
    // Unlike the boards of players above, this one has no "/players" and is read as a plain list.
    return Fetch<Players>({"GetFriendsLeaderboard", "GET", Board("friends")});
}

Task<std::optional<std::vector<TeamLeaderboardResponseItem>>> QuvoLeaderboardManager::GetTeamsLeaderboard() {
    return Fetch<std::vector<TeamLeaderboardResponseItem>>({"GetTeamsLeaderboard", "GET", Board("global") + "/teams"});
}

Task<std::optional<QuvoLeaderboardManager::Players>> QuvoLeaderboardManager::GetTeamMembersLeaderboard(
    const std::string& teamId) {
    return Fetch<Players>({"GetTeamMembersLeaderboard", "GET", TeamBoard(teamId) + "/members"});
}

Task<std::optional<TeamScoreResponse>> QuvoLeaderboardManager::GetTeamScore(const std::string& teamId) {
    return Fetch<TeamScoreResponse>({"GetTeamScore", "GET", TeamBoard(teamId)});
}

}  // namespace brisklane
