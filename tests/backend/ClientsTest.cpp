#include <gmock/gmock.h>
#include <map>

#include "backend/clients/QuvoBattlePassAPIManager.h"
#include "backend/clients/QuvoLeaderboardManager.h"
#include "backend/clients/QuvoLeagueManager.h"
#include "backend/clients/QuvoStarsTournementManager.h"
#include "backend/clients/QuvoTeamManager.h"
#include "backend/session/QuvoBackendService.h"
#include "foundation/logging/LogChannels.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/Synchronized.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;
using kit::LocalServer;

namespace {

class BackendClients : public kit::WorldTest {
protected:
    BackendClients() {
        session.serverURL = server.Address();
        session.httpRequester =
            std::make_shared<HttpRequester>(Log(std::make_shared<LogChannelConsole>("net", LogLevel::All)));
        session.authIdentityToken.Token = "token";
        session.userID = "me";
        session.gamedataHash = "h1";
    }

    void RunUntil(const std::function<bool()>& condition) { ASSERT_TRUE(Await(condition, 0.001)); }

    // Returns a callback that records "yes" or "no": whether it received true or a record.
    auto Recorder() {
        received.clear();
        return [this](const auto& response, const std::string& more = "") {
            received.push_back((static_cast<bool>(response) ? "yes" : "no") + more);
        };
    }

    void Record(Task<bool> task) {
        task.WhenDone([callback = Recorder(), task] { callback(task.Result()); });
    }
    template <class Result>
    void Record(Task<std::optional<Result>> task) {
        task.WhenDone([callback = Recorder(), task] { callback(task.Result()); });
    }
    void Record(Task<Reply> task) {
        task.WhenDone([callback = Recorder(), task] { callback(task.Result() == Reply::Accepted); });
    }
    void Record(Task<JoinReply> task) {
        task.WhenDone([callback = Recorder(), task] { callback(task.Result().isAccepted, task.Result().status); });
    }

    kit::Synchronized<LocalServer::Response> response{{.Body = "{}"}};
    LocalServer server{[this](const LocalServer::Request& request) {
        if (request.Headers.at("authorization") != "Bearer token") return LocalServer::Response{.Status = 401};
        return response.Get();
    }};
    QuvoBackendService& session = Session();
    std::vector<std::string> received;
};

}  // namespace

TEST_F(BackendClients, SendTheExpectedRequests) {
    auto& teams = TeamClient();
    auto& boards = LeaderboardClient();
    auto& league = LeagueClient();
    auto& stars = TournamentClient();
    const std::string create = R"({"name":"A","public":true,"metadata":null})";
    const struct {
        std::function<void()> call;
        std::string request;
        const char* response = "{}";
    } cases[] = {
        {[&] {
             Record(teams.CreateTeam({"A", true}));
         },
         "POST /v1.0/teams " + create},
        {[&] { Record(teams.EditTeam("t1", {})); }, R"(PUT /v1.0/teams/t1 {"public":false,"metadata":null})"},
        {[&] { Record(teams.GetMyTeam()); }, "GET /v1.0/teams/user "},
        {[&] { Record(teams.GetTeam("t1")); }, "GET /v1.0/teams/t1 "},
        {[&] { Record(teams.GetTeam("../x?a=b#c d")); }, "GET /v1.0/teams/..%2Fx%3Fa%3Db%23c%20d "},
        {[&] { Record(teams.GetTeamMembers("t1")); }, "GET /v1.0/teams/t1/members/page "},
        {[&] { Record(teams.SearchTeam("")); }, "GET /v1.0/teams "},
        {[&] { Record(teams.SearchTeam("a b&c")); }, "GET /v1.0/teams?name=a%20b%26c "},
        {[&] { Record(teams.JoinTeam("t1")); }, "POST /v1.0/teams/t1/join "},
        {[&] { Record(teams.JoinTeamRequest("t1")); }, "POST /v1.0/teams/t1/requests "},
        {[&] { Record(teams.GetJoinTeamRequests("t1")); }, "GET /v1.0/teams/t1/requests ", "[]"},
        {[&] { Record(teams.LeaveTeam("t1")); }, "DELETE /v1.0/teams/users/me/teams/t1 "},
        {[&] { Record(teams.KickTeamMember("u2", "t1")); }, "DELETE /v1.0/teams/t1/members/u2 "},
        {[&] { Record(teams.ReplaceUser("old")); }, R"(POST /v1.0/teams/users/me/replace {"idToken":"old"})"},
        {[&] { Record(teams.RequestLives()); }, "POST /v1.0/gifting/request "},
        {[&] { Record(teams.SendLives("r1", 0)); }, "POST /v1.0/gifting/requests/r1/help "},
        {[&] { Record(teams.ClaimLife("u2", engine::DateTime::Read("2026-02-01T00:00:00Z"))); },
         R"(POST /v1.0/gifting/claim {"gifterId":"u2","gifted":"2026-02-01T00:00:00Z"})"},
        {[&] { boards.GetGlobalLeaderboard(Recorder()); }, "GET /v1.0/leaderboard/global/players "},
        {[&] { boards.GetCountryLeaderboard("ch", Recorder()); }, "GET /v1.0/leaderboard/ch/players "},
        {[&] { boards.GetFriendsLeaderboard(Recorder()); }, "GET /v1.0/leaderboard/friends ", "[]"},
        {[&] { boards.GetTeamsLeaderboard(Recorder()); }, "GET /v1.0/leaderboard/global/teams ", "[]"},
        {[&] { boards.GetTeamMembersLeaderboard("t1", Recorder()); }, "GET /v1.0/leaderboard/teams/t1/members ", "[]"},
        {[&] { boards.GetTeamScore("t1", Recorder()); }, "GET /v1.0/leaderboard/teams/t1 ", R"({"score":1200})"},
        {[&] { Record(league.GetLeagueDetails()); }, "GET /v1.0/champleague "},
        {[&] { Record(league.GetLeagueScore()); }, "GET /v1.0/champleague/scores?hash=h1 ", "[]"},
        {[&] {
             Record(league.PostScore({3, "t", "theirs"}));
         },
         R"(POST /v1.0/champleague/scores {"stars":3,"scoredAt":"t","gamedataHash":"h1"})"},
        {[&] { Record(league.EndLeague()); }, "POST /v1.0/champleague/end "},
        {[&] { Record(stars.GetTournamentDetails()); }, "GET /v1.0/startournament "},
        {[&] {
             Record(stars.PostScore({2, 3, "Zoe", "t"}));
         },
         R"(POST /v1.0/startournament/score {"level":2,"stars":3,"name":"Zoe","scoredAt":"t"})"},
        {[&] { Record(stars.EndTournament()); }, "POST /v1.0/startournament/end "},
        {[&] {
             Record(QuvoBattlePassAPIManager::Instance().UpdateBattlePass({{}, "t1"}));
         },
         R"(POST /v1.0/battlepass {"gamedataHash":"h1","transactionId":"t1","testMode":false})"},
    };
    for (const auto& one : cases) {
        response.Set({.Body = one.response});
        one.call();
        RunUntil([&] { return !received.empty(); });
        const LocalServer::Request sent = server.Requests().back();
        EXPECT_EQ(sent.Method + " " + sent.Target + " " + sent.Body, one.request);
        EXPECT_EQ(sent.Headers.at("authorization"), "Bearer token");
        EXPECT_TRUE(received[0].starts_with("yes")) << one.request;
    }
}

// A publisher's own server may reply without a body, and count a message twice if it arrives twice.
TEST_F(BackendClients, SendEachMessageOnceIfRepliesAreEmpty) {
    waitsForOutsideWork = true;
    int round = 0;
    for (const int status : {200, 201, 204}) {
        SCOPED_TRACE(status);
        response.Set({.Status = status});
        const Task<Reply> claim = TeamClient().ClaimLife("u2", engine::DateTime::Read("2026-02-01T00:00:00Z"));
        const Task<bool> others[] = {
            TeamClient().SendLives("r1", 0),  LeaderboardClient().PostScore({}),
            LeagueClient().PostScore({}),     LeagueClient().EndLeague("id"),
            TournamentClient().PostScore({}), QuvoBattlePassAPIManager::Instance().UpdateBattlePass({})};
        EXPECT_EQ(Finish(claim), Reply::Accepted);
        const auto accepted = std::ranges::count_if(others, [this](const auto& task) { return Finish(task); });
        EXPECT_EQ(accepted, status == 200 ? 6 : 5) << "a season pass needs status 200";
        for (int second = 0; second < 100; ++second) RunFrame(1);  // messages without a valid reply are repeated

        std::map<std::string, int> arrived;
        for (const LocalServer::Request& request : server.Requests())
            if (request.Headers.at("authorization") == "Bearer token") ++arrived[request.Target];
        EXPECT_THAT(arrived, testing::SizeIs(7));
        EXPECT_THAT(arrived, testing::Each(testing::Pair(testing::_, ++round)));
    }
}

TEST_F(BackendClients, PostScoresWithTheKeyOfTheGameData) {
    LeaderboardClient().PostScore({"Zoe", "", 5, 9});
    RunUntil([&] { return log.Has("PostScore True"); });
    EXPECT_EQ(server.Requests()[0].Target, "/v2.0/leaderboard/score");
    EXPECT_EQ(server.Requests()[0].Headers.at("quvo-gamedata-hash"), "h1");
}

TEST_F(BackendClients, ReportResultsByTheRulesOfEachRequest) {
    auto& teams = TeamClient();
    auto& league = LeagueClient();
    auto& pass = QuvoBattlePassAPIManager::Instance();
    const struct {
        std::function<void()> call;
        int status;
        const char *received, *logged;
    } cases[] = {
        {[&] { Record(teams.JoinTeamRequest("t1")); }, 201, "yesCreated", "JoinTeamRequest True Created"},
        {[&] { Record(teams.JoinTeamRequest("t1")); }, 409, "noConflict", "JoinTeamRequest False Conflict"},
        {[&] { Record(teams.SendLives("r1", 0)); }, 500, "no", "SendLives False"},
        {[&] { Record(league.GetLeagueDetails()); }, 404, "no", "GetLeagueDetails Error NotFound gone"},
        {[&] { Record(league.PostScore({})); }, 201, "yes", "League PostScore Error Created Created  gone"},
        {[&] { Record(league.EndLeague()); }, 500, "no", "EndLeague False InternalServerError Internal Server Error"},
        {[&] { Record(pass.UpdateBattlePass({})); }, 201, "no", "UpdateBattlePass Error Created Created  gone"},
    };
    for (const auto& one : cases) {
        response.Set({.Status = one.status, .Body = "gone"});
        one.call();
        RunUntil([&] { return !received.empty(); });
        EXPECT_THAT(received, testing::ElementsAre(one.received)) << one.logged;
        EXPECT_TRUE(log.Has(one.logged)) << one.logged;
    }

    response.Set({.Status = 404});
    LeaderboardClient().GetTeamScore("t1", [](int) { FAIL(); });
    RunUntil([&] { return log.Has("GetTeamScore False"); });
}
