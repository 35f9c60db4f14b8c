/*
 * Runs the game's clients against the real server and waits for the tasks they return. Finish
 * hands over a task's result as it is, while Get also expects an optional record to be there and
 * unwraps it. All tests sign in through the fixture first and then build on the server's state
 * step by step. The last one watches the size of the traffic instead of the answers.
 */
#include <gmock/gmock.h>

#include "backend/clients/QuvoBattlePassAPIManager.h"
#include "backend/clients/QuvoLeaderboardManager.h"
#include "backend/clients/QuvoLeagueManager.h"
#include "backend/clients/QuvoStarsTournementManager.h"
#include "backend/clients/QuvoTeamManager.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "foundation/network/RequestMonitorHttpRequester.h"
#include "tests/server/ClientsTest.h"

using namespace brisklane;

namespace {

class GameWithServer : public ClientsTest {
protected:
    // Runs after the members of the base class are ready, so the backend exists when the sign-in
    // sends its requests.
    GameWithServer() { SignIn(); }
};

constexpr const char* now = "2026-03-01T12:00:00Z";

}  // namespace

TEST_F(GameWithServer, PlayerJoinsAndFoundsTeams) {
    auto& teams = TeamClient();
    const auto list = Get(teams.SearchTeam(""));
    ASSERT_EQ(list.teams.size(), 50u);
    const auto open = std::ranges::find_if(list.teams, [](const TeamResponseData& team) {
        return team.isPublic && team.GetMetaDataValue("requiredLevel") == "0";
    });
    ASSERT_NE(open, list.teams.end());
    EXPECT_TRUE(open->GetMetaDataValue("badge").starts_with("clan_badge_"));
    const std::string id = open->id;

    const JoinReply joined = Finish(teams.JoinTeamRequest(id));
    // The reply holds both the decision and the server's word for it, so one task is enough to
    // check the two.
    EXPECT_TRUE(joined.isAccepted);
    EXPECT_EQ(joined.status, "OK");
    Get(teams.RequestLives());
    const auto own = Get(teams.GetMyTeam());
    EXPECT_EQ(own.team->id, id);
    EXPECT_FALSE(own.gifting->requesters.empty());
    const auto members = Get(teams.GetTeamMembers(id));
    EXPECT_EQ(static_cast<int>(members.members.size()), own.team->memberCount);
    // Exactly one owner: a team must neither lose its owner nor gain a second one when the player
    // joins.
    EXPECT_EQ(std::ranges::count_if(members.members, [](const auto& one) { return one.role->id == "default-owner"; }),
              1);
    EXPECT_TRUE(Finish(teams.LeaveTeam(id)));
    Get(teams.CreateTeam({"Mine", true}));
}

TEST_F(GameWithServer, PlayerCompetesOnLeaderboardsAndInContests) {
    auto& boards = LeaderboardClient();
    auto& league = LeagueClient();
    auto& stars = TournamentClient();
    EXPECT_EQ(Get(boards.GetGlobalLeaderboard()).scores.size(), 100u);
    EXPECT_EQ(Get(boards.GetCountryLeaderboard("de")).scores.size(), 100u);
    const auto teams = Get(boards.GetTeamsLeaderboard());
    EXPECT_EQ(Get(boards.GetTeamScore(teams[0].tid)).score, teams[0].score);
    EXPECT_FALSE(Get(boards.GetTeamMembersLeaderboard(teams[0].tid)).empty());

    // Finish instead of Get, because an empty answer is right before the first post and Get would
    // fail the test.
    EXPECT_FALSE(Finish(league.GetLeagueScore()));
    EXPECT_GT(Get(league.GetLeagueDetails()).seed, 0);
    EXPECT_TRUE(Finish(league.PostScore({.stars = 0, .scoredAt = now})));
    EXPECT_EQ(Get(league.GetLeagueScore()).size(), 50u);

    EXPECT_TRUE(Get(stars.GetTournamentDetails()).scores.empty());
    // Posting is what joins the tournament: the scores are empty before it and have 50 rows after
    // it.
    EXPECT_TRUE(Finish(stars.PostScore({.level = 3, .stars = 3, .name = "Ann", .scoredAt = now})));
    EXPECT_EQ(Get(stars.GetTournamentDetails()).scores.size(), 50u);
    EXPECT_TRUE(Finish(QuvoBattlePassAPIManager::Instance().UpdateBattlePass({.transactionId = "t1"})));
}

TEST_F(GameWithServer, ExpiredTokenIsRenewedDuringARequest) {
    const std::string before = session.authIdentityToken.Token;
    // Three hours are enough for the token to expire, so the next request gets status 401 first.
    Clock::MoveWallClock(std::chrono::hours(3));
    Get(LeagueClient().GetLeagueDetails());
    EXPECT_NE(session.authIdentityToken.Token, before);
    EXPECT_THAT(services.RecentRequests(),
                testing::IsSupersetOf(
                    {"GET /v1.0/champleague 401", "POST /v1.0/auth/refresh 200", "GET /v1.0/champleague 200"}));
}

// A request may take 5 seconds. On a slow connection, these are enough for 20 KB.
TEST_F(GameWithServer, LargeSavedGameIsSentAndReceivedInAFewKilobytes) {
    std::size_t largest = 0;
    // Added before the save, so that its requests are seen. The callback refers to a local
    // variable and must not be called after this test.
    RequestMonitorHttpRequester::RequestSucceeded.push_back(
        [&largest](IHttpRequester&, const HttpRequest& request, const HttpResponse& response, RequestElapsed) {
            // A request without content counts as 0 bytes.
            const std::size_t sent = request.Content.value_or("").size();
            // Keeps the larger of both directions over all requests, so one limit covers sending
            // and receiving.
            largest = std::max({largest, sent, std::stoul(*response.Header("Content-Length"))});
        });
    SceneObject::Create("Cloud").Add<CloudProfileDataManager>();
    // Written as plain JSON pairs, these entries would take about 13,900 bytes: 6,890 for the
    // names, 1,000 for the values and 6,000 for quotes, colons and commas. The upper limit of
    // 10,000 therefore demands something more compact.
    for (int number = 0; number < 1000; ++number) Store().SetString(fmt::format("Item{}", number), "1");
    EXPECT_TRUE(Finish(CloudProfileDataManager::Instance()->SaveOnline()));
    // Shows that the save really passed through the callback, since the size would otherwise stay
    // at 0 and meet the upper limit.
    EXPECT_GT(largest, 1'000u);
    EXPECT_LT(largest, 10'000u);
}
