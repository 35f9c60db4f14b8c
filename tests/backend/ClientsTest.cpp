/*
 * Runs the backend clients against a local HTTP server and checks what they send, what they return
 * and what they log. The fixture points the shared session at that server before a test calls a
 * client, and the server answers with the response that the test stored last. Two tests are
 * tables: a case stores a response, runs its call, has Outcome turn the result into a short text,
 * and compares that with the expected one. The others look at the recorded requests, for repeats
 * and headers.
 */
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

// The members are initialised before the constructor body runs, so server already has its address
// and session is already bound when the body fills in the session. The tests expect the token and
// hash given here in headers and bodies.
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

    // Waits for the reply, and returns "yes" or "no": whether it is true or a record.
    template <class Result>
    std::string Outcome(Task<Result> task) {
        // The result only has to convert to true or false, so this covers bool as well as
        // optional-like records. Reply and JoinReply have overloads of their own, which are
        // preferred to this template.
        return Finish(std::move(task)) ? "yes" : "no";
    }
    std::string Outcome(Task<Reply> task) { return Finish(std::move(task)) == Reply::Accepted ? "yes" : "no"; }
    std::string Outcome(Task<JoinReply> task) {
        const JoinReply reply = Finish(std::move(task));
        // The status follows without a space, so an accepted join with status Created gives
        // "yesCreated" and a 409 gives "noConflict".
        return (reply.isAccepted ? "yes" : "no") + reply.status;
    }

    // Declared before server because the server's handler reads it: it exists before the first
    // request can arrive and is destroyed after the server.
    kit::Synchronized<LocalServer::Response> response{{.Body = "{}"}};
    LocalServer server{[this](const LocalServer::Request& request) {
        if (request.Headers.at("authorization") != "Bearer token") return LocalServer::Response{.Status = 401};
        return response.Get();
    }};
    QuvoBackendService& session = Session();
};

}  // namespace

TEST_F(BackendClients, SendTheExpectedRequests) {
    auto& teams = TeamClient();
    auto& boards = LeaderboardClient();
    auto& league = LeagueClient();
    auto& stars = TournamentClient();
    const std::string create = R"({"name":"A","public":true,"metadata":null})";
    // The expected text is method, target and body, separated by spaces, so a request without a
    // body ends in a space. User text must arrive escaped: "a b&c" becomes a%20b%26c, and the
    // slash in a team id becomes %2F, so it can't add a path segment.
    const struct {
        std::function<std::string()> call;
        std::string request;
        // An empty object is enough for most of the calls; those that need a list or a score
        // replace it.
        const char* response = "{}";
    } cases[] = {
        {[&] {
             return Outcome(teams.CreateTeam({"A", true}));
         },
         "POST /v1.0/teams " + create},
        {[&] { return Outcome(teams.EditTeam("t1", {})); }, R"(PUT /v1.0/teams/t1 {"public":false,"metadata":null})"},
        {[&] { return Outcome(teams.GetMyTeam()); }, "GET /v1.0/teams/user "},
        {[&] { return Outcome(teams.GetTeam("t1")); }, "GET /v1.0/teams/t1 "},
        {[&] { return Outcome(teams.GetTeam("../x?a=b#c d")); }, "GET /v1.0/teams/..%2Fx%3Fa%3Db%23c%20d "},
        {[&] { return Outcome(teams.GetTeamMembers("t1")); }, "GET /v1.0/teams/t1/members/page "},
        {[&] { return Outcome(teams.SearchTeam("")); }, "GET /v1.0/teams "},
        {[&] { return Outcome(teams.SearchTeam("a b&c")); }, "GET /v1.0/teams?name=a%20b%26c "},
        {[&] { return Outcome(teams.JoinTeam("t1")); }, "POST /v1.0/teams/t1/join "},
        {[&] { return Outcome(teams.JoinTeamRequest("t1")); }, "POST /v1.0/teams/t1/requests "},
        {[&] { return Outcome(teams.GetJoinTeamRequests("t1")); }, "GET /v1.0/teams/t1/requests ", "[]"},
        {[&] { return Outcome(teams.LeaveTeam("t1")); }, "DELETE /v1.0/teams/users/me/teams/t1 "},
        {[&] { return Outcome(teams.KickTeamMember("u2", "t1")); }, "DELETE /v1.0/teams/t1/members/u2 "},
        {[&] { return Outcome(teams.ReplaceUser("old", true)); },
         R"(POST /v1.0/teams/users/me/replace {"idToken":"old"})"},
        {[&] { return Outcome(teams.RequestLives()); }, "POST /v1.0/gifting/request "},
        {[&] { return Outcome(teams.SendLives("r1", 0)); }, "POST /v1.0/gifting/requests/r1/help "},
        {[&] { return Outcome(teams.ClaimLife("u2", engine::DateTime::Read("2026-02-01T00:00:00Z"))); },
         R"(POST /v1.0/gifting/claim {"gifterId":"u2","gifted":"2026-02-01T00:00:00Z"})"},
        {[&] { return Outcome(boards.GetGlobalLeaderboard()); }, "GET /v1.0/leaderboard/global/players "},
        {[&] { return Outcome(boards.GetCountryLeaderboard("ch")); }, "GET /v1.0/leaderboard/ch/players "},
        {[&] { return Outcome(boards.GetFriendsLeaderboard()); }, "GET /v1.0/leaderboard/friends ", "[]"},
        {[&] { return Outcome(boards.GetTeamsLeaderboard()); }, "GET /v1.0/leaderboard/global/teams ", "[]"},
        {[&] { return Outcome(boards.GetTeamMembersLeaderboard("t1")); }, "GET /v1.0/leaderboard/teams/t1/members ",
         "[]"},
        {[&] { return Outcome(boards.GetTeamScore("t1")); }, "GET /v1.0/leaderboard/teams/t1 ", R"({"score":1200})"},
        {[&] { return Outcome(league.GetLeagueDetails()); }, "GET /v1.0/champleague "},
        {[&] { return Outcome(league.GetLeagueScore()); }, "GET /v1.0/champleague/scores?hash=h1 ", "[]"},
        {[&] {
             // The hash "theirs" must not reach the server: the request carries h1 from the
             // session instead.
             return Outcome(league.PostScore({3, "t", "theirs"}));
         },
         R"(POST /v1.0/champleague/scores {"stars":3,"scoredAt":"t","gamedataHash":"h1"})"},
        {[&] { return Outcome(league.EndLeague()); }, "POST /v1.0/champleague/end "},
        {[&] { return Outcome(stars.GetTournamentDetails()); }, "GET /v1.0/startournament "},
        {[&] {
             return Outcome(stars.PostScore({2, 3, "Zoe", "t"}));
         },
         R"(POST /v1.0/startournament/score {"level":2,"stars":3,"name":"Zoe","scoredAt":"t"})"},
        {[&] { return Outcome(stars.EndTournament()); }, "POST /v1.0/startournament/end "},
        {[&] {
             // The first value is empty, yet the body carries the session's h1 as gamedataHash.
             return Outcome(QuvoBattlePassAPIManager::Instance().UpdateBattlePass({{}, "t1"}));
         },
         R"(POST /v1.0/battlepass {"gamedataHash":"h1","transactionId":"t1","testMode":false})"},
    };
    for (const auto& one : cases) {
        response.Set({.Body = one.response});
        // JoinReply results have the status after the "yes", hence no comparison of the whole
        // text.
        EXPECT_TRUE(one.call().starts_with("yes")) << one.request;
        const LocalServer::Request sent = server.Requests().back();
        EXPECT_EQ(sent.Method + " " + sent.Target + " " + sent.Body, one.request);
        EXPECT_EQ(sent.Headers.at("authorization"), "Bearer token");
    }
}

// A publisher's own server may reply without a body, and count a message twice if it arrives twice.
TEST_F(BackendClients, SendEachMessageOnceIfRepliesAreEmpty) {
    waitsForOutsideWork = true;
    // The server keeps the requests of earlier rounds, so after round n each message must have
    // arrived n times.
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
        // A repeat would need some time to be sent, so 100 frames of one second pass before the
        // requests are counted.
        for (int second = 0; second < 100; ++second) RunFrame(1);  // messages without a valid reply are repeated

        std::map<std::string, int> arrived;
        for (const LocalServer::Request& request : server.Requests())
            if (request.Headers.at("authorization") == "Bearer token") ++arrived[request.Target];
        // One target for each message, so a message that arrived twice shows up as a higher count
        // and not as another entry.
        EXPECT_THAT(arrived, testing::SizeIs(7));
        // The increment runs once per round, when the matcher is built: it expects 1, then 2, then
        // 3.
        EXPECT_THAT(arrived, testing::Each(testing::Pair(testing::_, ++round)));
    }
}

TEST_F(BackendClients, PostScoresWithTheKeyOfTheGameData) {
    EXPECT_TRUE(Finish(LeaderboardClient().PostScore({"Zoe", "", 5, 9})));
    // The hash travels in a header here, unlike in the league's scores, which carry it in the
    // body.
    EXPECT_EQ(server.Requests()[0].Target, "/v2.0/leaderboard/score");
    EXPECT_EQ(server.Requests()[0].Headers.at("quvo-gamedata-hash"), "h1");
}

TEST_F(BackendClients, ReportResultsByTheRulesOfEachRequest) {
    auto& teams = TeamClient();
    auto& league = LeagueClient();
    auto& pass = QuvoBattlePassAPIManager::Instance();
    // The same status can mean different things: 201 counts as success for a join request and a
    // league score, but as failure for the battle pass. The league score is accepted although its
    // log line says Error.
    const struct {
        std::function<std::string()> call;
        int status;
        const char *received, *logged;
    } cases[] = {
        {[&] { return Outcome(teams.JoinTeamRequest("t1")); }, 201, "yesCreated", "JoinTeamRequest True Created"},
        {[&] { return Outcome(teams.JoinTeamRequest("t1")); }, 409, "noConflict", "JoinTeamRequest False Conflict"},
        {[&] { return Outcome(teams.SendLives("r1", 0)); }, 500, "no", "SendLives False"},
        {[&] { return Outcome(league.GetLeagueDetails()); }, 404, "no", "GetLeagueDetails Error NotFound gone"},
        {[&] { return Outcome(league.PostScore({})); }, 201, "yes", "League PostScore Error Created Created  gone"},
        {[&] { return Outcome(league.EndLeague()); }, 500, "no",
         "EndLeague False InternalServerError Internal Server Error"},
        {[&] { return Outcome(pass.UpdateBattlePass({})); }, 201, "no", "UpdateBattlePass Error Created Created  gone"},
    };
    for (const auto& one : cases) {
        // The body "gone" reappears at the end of some log lines, which shows that the reply's
        // text is logged.
        response.Set({.Status = one.status, .Body = "gone"});
        EXPECT_EQ(one.call(), one.received) << one.logged;
        EXPECT_TRUE(log.Has(one.logged)) << one.logged;
    }
}
