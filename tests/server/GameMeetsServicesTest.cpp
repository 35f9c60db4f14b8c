/*
 * Plays through teams, leaderboards and contests with the game's client singletons, which answer
 * through callbacks. Each request is a lambda that passes the callback "hear" on to a client
 * method, and Get, Hear or Do runs it. The fixture signs in first, so every test starts with an
 * identity. Within a test the order counts, because joining, posting a score or moving the clock
 * changes what the server answers next.
 */
#include <gmock/gmock.h>

#include "backend/clients/QuvoBattlePassAPIManager.h"
#include "backend/clients/QuvoLeaderboardManager.h"
#include "backend/clients/QuvoLeagueManager.h"
#include "backend/clients/QuvoStarsTournementManager.h"
#include "backend/clients/QuvoTeamManager.h"
#include "tests/server/ClientsTest.h"

using namespace brisklane;

namespace {

class GameMeetsServices : public ClientsTest {
protected:
    // The base class has started the backend and bound the accounts before this body runs, so
    // signing in can already reach the server.
    GameMeetsServices() { SignIn(); }
};

constexpr const char* now = "2026-03-01T12:00:00Z";

}  // namespace

TEST_F(GameMeetsServices, PlayerJoinsAndFoundsTeams) {
    auto& teams = QuvoTeamManager::Instance();
    const auto list = Get<SearchTeamResponseData>([&](auto hear) { teams.SearchTeam("", hear); });
    ASSERT_EQ(list.teams.size(), 50u);
    const auto open = std::ranges::find_if(list.teams, [](const TeamResponseData& team) {
        // Metadata values are text, so the level is compared with "0". A new player needs a public
        // team without a required level.
        return team.isPublic && team.GetMetaDataValue("requiredLevel") == "0";
    });
    ASSERT_NE(open, list.teams.end());
    EXPECT_TRUE(open->GetMetaDataValue("badge").starts_with("clan_badge_"));
    const std::string id = open->id;

    std::string status;
    Do([&](auto hear) {
        // The client reports two values, but "hear" takes only the result. The word is therefore
        // stored first, in a variable that outlives the request.
        teams.JoinTeamRequest(id, [&status, hear](bool joined, const std::string& word) {
            status = word;
            hear(joined);
        });
    });
    EXPECT_EQ(status, "OK");
    // Comes before the team is read, so that the list of requesters can't be empty below.
    Get<LivesRequestResponse>([&](auto hear) { teams.RequestLives(hear); });
    const auto own = Get<UserTeamResponseData>([&](auto hear) { teams.GetMyTeam(hear); });
    EXPECT_EQ(own.team->id, id);
    EXPECT_FALSE(own.gifting->requesters.empty());
    const auto members = Get<TeamMembersResponseData>([&](auto hear) { teams.GetTeamMembers(id, hear); });
    // The count in the team's own record and the list of members come from different requests and
    // must agree after the player has joined.
    EXPECT_EQ(static_cast<int>(members.members.size()), own.team->memberCount);
    EXPECT_EQ(std::ranges::count_if(members.members, [](const auto& one) { return one.role->id == "default-owner"; }),
              1);
    Do([&](auto hear) { teams.LeaveTeam(id, hear); });
    Get<TeamResponseData>([&](auto hear) { teams.CreateTeam({"Mine", true}, hear); });
}

TEST_F(GameMeetsServices, PlayerCompetesOnLeaderboardsAndInContests) {
    auto& boards = QuvoLeaderboardManager::Instance();
    auto& league = QuvoLeagueManager::Instance();
    auto& stars = QuvoStarsTournementManager::Instance();
    EXPECT_EQ(Get<LeaderboardResponseData>([&](auto hear) { boards.GetGlobalLeaderboard(hear); }).scores.size(), 100u);
    EXPECT_EQ(Get<LeaderboardResponseData>([&](auto hear) { boards.GetCountryLeaderboard("de", hear); }).scores.size(),
              100u);
    const auto teams =
        Get<std::vector<TeamLeaderboardResponseItem>>([&](auto hear) { boards.GetTeamsLeaderboard(hear); });
    // The single request must give the same score as the team's row on the board.
    EXPECT_EQ(Hear<int>([&](auto hear) { boards.GetTeamScore(teams[0].tid, hear); }), teams[0].score);
    EXPECT_FALSE(Get<QuvoLeaderboardManager::Players>([&](auto hear) {
                     boards.GetTeamMembersLeaderboard(teams[0].tid, hear);
                 }).empty());

    // Before the first post there are no standings, and the league says so with an empty optional.
    // Hear hands that over as it is.
    EXPECT_FALSE(Hear<std::optional<std::vector<LeagueMemberData>>>([&](auto hear) { league.GetLeagueScore(hear); }));
    EXPECT_GT(Get<LeagueResponse>([&](auto hear) { league.GetLeagueDetails(hear); }).seed, 0);
    // Even 0 stars join the league, and the player then sees a full group of 50.
    Do([&](auto hear) { league.PostScore({.stars = 0, .scoredAt = now}, hear); });
    EXPECT_EQ(Get<std::vector<LeagueMemberData>>([&](auto hear) { league.GetLeagueScore(hear); }).size(), 50u);

    // The tournament answers before joining too, but with an empty list of scores inside its
    // details.
    EXPECT_TRUE(Get<StarsTournamentResponse>([&](auto hear) { stars.GetTournamentDetails(hear); }).scores.empty());
    Do([&](auto hear) { stars.PostScore({.level = 3, .stars = 3, .name = "Ann", .scoredAt = now}, hear); });
    EXPECT_EQ(Get<StarsTournamentResponse>([&](auto hear) { stars.GetTournamentDetails(hear); }).scores.size(), 50u);
    Do([&](auto hear) { QuvoBattlePassAPIManager::Instance().UpdateBattlePass({.transactionId = "t1"}, hear); });
}

TEST_F(GameMeetsServices, ExpiredTokenIsRenewedDuringARequest) {
    // A copy, since the renewal changes the token in the session.
    const std::string before = session.authIdentityToken.Token;
    Clock::MoveWallClock(std::chrono::hours(3));
    Get<LeagueResponse>([&](auto hear) { QuvoLeagueManager::Instance().GetLeagueDetails(hear); });
    EXPECT_NE(session.authIdentityToken.Token, before);
    // The first try is refused, the token is refreshed and the request repeated. The matcher wants
    // all three entries but allows others and ignores their order.
    EXPECT_THAT(services.Served(), testing::IsSupersetOf({"GET /v1.0/champleague 401", "POST /v1.0/auth/refresh 200",
                                                          "GET /v1.0/champleague 200"}));
}
