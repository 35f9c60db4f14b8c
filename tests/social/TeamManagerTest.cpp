/*
 * Runs TeamManager against a local server and checks how each reply changes the team, the feed and
 * the gifts. A test stores JSON under a path, starts a request and lets Finish wait for its task;
 * paths without an answer get an error status. The server reads these answers while the test
 * changes them, so they are kept in synchronized and atomic members. Many tests also check the
 * stored MyTeamID, which has to follow the team in memory. One test replaces the server with its
 * own, which remembers the player's team.
 */
#include <atomic>
#include <gmock/gmock.h>

#include "backend/session/QuvoBackendService.h"
#include "engine/device/Device.h"
#include "foundation/logging/LogChannels.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/lives/LivesManager.h"
#include "progression/season_pass/BattlePassManager.h"
#include "social/teams/TeamManager.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/Synchronized.h"

using namespace brisklane;
using kit::LocalServer;
using testing::ElementsAre;

namespace {

// Uses a backend that replies exactly as a test defines.
class TeamManagerTest : public kit::PlayerTest {
protected:
    // Members are constructed before this body runs, so the server already has an address. The
    // user id "me" is the one that the replies below use for the player.
    TeamManagerTest() {
        session.serverURL = server.Address();
        session.httpRequester =
            std::make_shared<HttpRequester>(Log(std::make_shared<LogChannelConsole>("net", LogLevel::All)));
        session.authIdentityToken.Token = "token";
        session.userID = "me";
    }

    // The result is false both after a failed request and after a reply without a team. Tests that
    // care about the difference must check MyClan as well.
    bool Load() { return Finish(teams.GetMyTeam()); }
    // The default "none" tells an id that was never stored from one that was cleared to an empty
    // text.
    std::string StoredTeam() { return Store().GetString("MyTeamID", "none"); }

    std::vector<std::string> Feed() const {
        std::vector<std::string> ids;
        for (const ChatMessageInfo& entry : teams.TeamActivities()) ids.push_back(entry.MessageID);
        return ids;
    }

    // Changes a copy and then replaces the whole map, so the server sees either the old answers or
    // the new ones.
    void Answer(const std::string& path, const std::string& text) {
        auto known = answers.Get();
        known[path] = text;
        answers.Set(std::move(known));
    }

    // The backend's replies, by path. It replies to all other paths with the status `otherwise`.
    kit::Synchronized<std::map<std::string, std::string>> answers;
    std::atomic<int> otherwise = 404;
    // The server must stay below the members that its handler reads. Members are destroyed in
    // reverse order, so the server goes first.
    LocalServer server{[this](const LocalServer::Request& request) {
        if (const auto refusal = LocalServer::RefuseInvalidToken(request)) return *refusal;
        const auto known = answers.Get();
        const auto found = known.find(request.Target);
        // The whole target has to equal a key; there is no matching by prefix.
        return found == known.end() ? LocalServer::Response{otherwise} : LocalServer::Response{200, found->second};
    }};
    QuvoBackendService& session = Session();
    TeamManager& teams = Teams();
};

constexpr const char* membersPage = "/v1.0/teams/t1/members/page";
constexpr const char* noMembers = R"({"members":[]})";
constexpr const char* otherTeam = R"({"team":{"id":"t1","name":"Alpha"}})";

}  // namespace

TEST_F(TeamManagerTest, MembersAreRankedAndImpossibleProgressIsCleared) {
    const auto member = [](const char* id, int level, int stars, const char* role) {
        return Format(
            R"({{"id":"{0}","name":"{0}","level":{1},"stars":{2},"role":{{"id":"{3}"}},"lastOnline":"2026-03-01T11:59:00Z"}})",
            id, level, stars, role);
    };
    const int levels = configs.miscellaneousConfigs->MaxLevels;
    // Level 10 allows 27 stars, three for each of the nine levels before it, so 28 is impossible.
    // Likewise, the level may be one above MaxLevels, when all levels are completed, but not two
    // above.
    Answer(membersPage, "{\"members\":[" + member("full", 10, 27, "") + "," + member("cheat", 10, 28, "Default-owner") +
                            "," + member("beyond", levels + 2, 0, "") + "," + member("twin", 10, 27, "default-owner") +
                            "," + member("last", levels + 1, 3, "") + "]}");
    const auto ranked = Finish(teams.GetTeamMembers("t1"));
    ASSERT_TRUE(ranked);
    std::vector<std::string> lines;
    for (const ClanMemberInfo& one : *ranked)
        lines.push_back(Format("{0} {1} {2} {3} {4}", one.Rank, one.ID, one.Level, one.TotalStars, one.IsOwner));
    // Impossible members stay in the list with level 0 and no stars. Equal members keep the order
    // of the reply but get different ranks, as "full" and "twin" show. The owner's role must match
    // in case too, so "Default-owner" doesn't make "cheat" an owner.
    EXPECT_THAT(lines, ElementsAre(Format("1 last {0} 3 False", levels + 1), "2 full 10 27 False", "3 twin 10 27 True",
                                   "4 cheat 0 0 False", "5 beyond 0 0 False"));
    EXPECT_NEAR(ranked->front().LastActivityDuration, 60, 5);

    // Other players may have levels that this game hasn't loaded yet.
    Answer(membersPage, answers.Get().at(membersPage).insert(1, Format("\"levels\":{0},", levels + 9)));
    const auto ahead = Finish(teams.GetTeamMembers("t1"));
    ASSERT_TRUE(ahead);
    // The reply now states a higher number of levels, inserted right after its opening brace. With
    // it, levels + 2 is possible and beats the levels + 1 of "last".
    EXPECT_EQ(ahead->front().ID, "beyond");
}

TEST_F(TeamManagerTest, FeedContainsEntriesThatWaitForThePlayer) {
    // The manager must exist before the team is loaded, because its inventory receives the gifts
    // from the reply.
    LivesManager& lives = SceneObject::Create("Lives").Add<LivesManager>();
    const std::string season = BattlePassManager::Instance().EventId();
    // This reward counts as claimed. It therefore appears in the feed only with the suffix
    // "_active", while the unclaimed "#1" has a second entry without it.
    BattlePassManager::Instance().AddClaimedTeamRewardId(season + "#old");
    Answer(membersPage,
           R"({"members":[{"id":"me","name":"","role":{"id":"default-owner"}},{"id":"ann","name":"Ann"}]})");
    Answer("/v1.0/leaderboard/teams/t1", R"({"score":77})");
    Answer(
        "/v1.0/teams/user",
        Format(
            R"({{"team":{{"id":"t1","name":"Alpha","public":false,"memberCount":2,)"
            R"("metadata":[{{"key":"requiredLevel","value":"many"}}]}},"gifting":{{"helpCount":3,)"
            R"("nextRequest":"2026-03-01T13:00:00Z","gifters":[{{"id":"bob","name":"Bob","gifted":"2026-03-01T11:00:00Z"}}],)"
            R"("requesters":[{{"id":"me","name":"Me"}},{{"id":"ann","name":"Ann"}},{{"id":"bob","name":""}},)"
            R"({{"id":"eve","name":"Eve","helped":true}},{{"id":"zoe","name":"Zoe","helpCount":5}}]}},"battlePassRewards":[{{"id":"{0}#1","name":"Ann"}},)"
            R"({{"id":"{0}#old","name":"Eve"}},{{"id":"past#1","name":"Eve"}}]}})",
            season));
    Answer("/v1.0/teams/t1/requests", R"([{"id":"joe","name":"Joe"}])");

    // The reply contains several values that need care: a required level that isn't a number
    // becomes 0, bob's request without a name is left out of the feed, and so is the reward of
    // another season.
    ASSERT_TRUE(Load());
    EXPECT_EQ(StoredTeam(), "t1");
    EXPECT_EQ(teams.MyClan()->OwnerId, "me");
    EXPECT_EQ(teams.MyClan()->ClanType, eClanType::Closed);
    EXPECT_EQ(teams.MyClan()->RequiredLevel, 0);
    EXPECT_EQ(teams.MyClan()->HelpCount, 3);
    EXPECT_EQ(lives.InventoryLivesCount, 1);
    EXPECT_THAT(Feed(),
                ElementsAre("me", "ann", "eve", "zoe", season + "#1_active", season + "#1", season + "#old_active"));
    // Seven entries are in the feed, but only two of them count as notifications.
    EXPECT_EQ(teams.TeamNotificationCount(), 2);

    // Loading joe's request to join twice must add one notification, not two.
    for (int twice = 0; twice < 2; ++twice) Finish(teams.GetTeamActivities("me"));
    EXPECT_EQ(teams.TeamNotificationCount(), 3);
    // The count must fall at once, without waiting for the backend. Removing an unknown id changes
    // nothing, so 3 becomes 2 and not 1.
    teams.JoinTeamRequestResponse("joe", true);
    teams.RemoveActivityItem("nobody");
    EXPECT_EQ(teams.TeamNotificationCount(), 2);

    for (const std::string mate : {"ann", "zoe"}) Answer("/v1.0/gifting/requests/" + mate + "/help", "{}");
    // Both requests are under way at the same time, and each must complete on its own.
    const Task<bool> sentToAnn = teams.SendLives("ann"), sentToZoe = teams.SendLives("zoe");
    EXPECT_TRUE(Finish(sentToAnn));
    EXPECT_TRUE(Finish(sentToZoe));
    EXPECT_TRUE(teams.TeamActivities()[1].LifeSent);
    EXPECT_EQ(teams.TeamActivities()[1].LivesReceivedCount, 1);
    Answer("/v1.0/gifting/request",
           R"({"nextRequest":"2026-03-01T16:00:00Z","request":{"id":"me","name":"old name"}})");
    EXPECT_TRUE(Finish(teams.RequestLives()));
    // The new request replaces the player's earlier one, so "me" moves from the first place to the
    // last instead of appearing twice.
    EXPECT_EQ(std::ranges::count(Feed(), "me"), 1);
    EXPECT_EQ(Feed().back(), "me");
    EXPECT_TRUE(Await([this] { return teams.MyClan()->Score == 77; }));  // arrives with a request of its own
}

TEST_F(TeamManagerTest, GiftRemainsUntilTheOutcomeOfItsClaimIsKnown) {
    LivesManager& lives = SceneObject::Create("Lives").Add<LivesManager>();
    // Replaces the complete list of gifts on the backend and loads it. The result of Load isn't
    // needed here.
    const auto loadGifts = [this](const std::string& gifters) {
        Answer("/v1.0/teams/user", R"({"team":{"id":"t1","name":"A"},"gifting":{"gifters":[)" + gifters + "]}}");
        Load();
    };
    const auto claim = [&](const char* gifter) {
        // A claim names the gifter and the time of the gift, because one player can have sent
        // several. The time comes from the inventory, and a missing gift ends the test with an
        // exception.
        return CallAndWait([&](auto callback) {
            const auto& gifts = lives.LivesInventoryList();
            const auto gift = std::ranges::find(gifts, gifter, &LivesInvertoryItemInfo::ID);
            if (gift == gifts.end()) throw std::runtime_error("the gift is missing");
            teams.ClaimLife(gifter, {gift->ReceivedTime, engine::DateTime::Zone::Utc}, callback);
        });
    };
    Answer(membersPage, noMembers);
    loadGifts(
        R"({"id":"bob","name":"Bob","gifted":"2026-03-01T11:00:00Z"},{"id":"eve","gifted":"2026-03-01T11:00:00Z"})");
    EXPECT_FALSE(claim("eve"));  // the backend says that there is no such gift
    otherwise = 500;
    // Unlike the 404 before, a server error leaves open whether the backend has taken the gift. It
    // must therefore be kept for another attempt.
    EXPECT_FALSE(claim("bob"));

    loadGifts(R"({"id":"bob","name":"Bob","gifted":"2026-03-01T11:30:00Z"})");
    // Bob's gift of 11:00 still has an open claim and his gift of 11:30 is new, which makes two.
    EXPECT_EQ(lives.InventoryLivesCount, 2) << "one of them may already be taken";
    loadGifts("");  // the backend has counted the gift as taken
    // The gift of 11:30 disappears with the backend's list, but the one with the open claim
    // remains.
    ASSERT_EQ(lives.InventoryLivesCount, 1);
    EXPECT_EQ(lives.LivesInventoryList()[0].SenderName, "Bob");
    Answer("/v1.0/gifting/claim", "{}");
    EXPECT_TRUE(claim("bob"));
    // Once a claim has succeeded, nothing is kept beyond the backend's list.
    loadGifts("");
    EXPECT_EQ(lives.InventoryLivesCount, 0);
}

TEST_F(TeamManagerTest, RepliesForAFormerTeamChangeNothing) {
    answers.Set({{"/v1.0/teams/user", otherTeam},
                 {membersPage, noMembers},
                 {"/v1.0/teams/users/me/teams/t1", ""},
                 {"/v1.0/gifting/request", R"({"request":{"id":"me","name":"Me"}})"}});
    ASSERT_TRUE(Load());
    // The server keeps naming t1 as the player's team even after this. A late reply that was still
    // accepted would bring the team back.
    Finish(teams.LeaveTeam());
    const Task<bool> load = teams.GetMyTeam(), ask = teams.RequestLives();
    // Both requests were started before this reset, so their replies belong to the earlier state
    // and must count as failed.
    teams.Reset();
    EXPECT_FALSE(Finish(load));
    EXPECT_FALSE(Finish(ask));
    EXPECT_EQ(teams.MyClan(), nullptr);
    EXPECT_FALSE(teams.IsDataLoaded());
    EXPECT_EQ(StoredTeam(), "");
}

TEST_F(TeamManagerTest, FailedRequestDoesNotRemoveTheTeam) {
    EXPECT_FALSE(Load());
    EXPECT_FALSE(teams.IsDataLoaded());
    answers.Set({{"/v1.0/teams/user", otherTeam}, {membersPage, noMembers}});
    ASSERT_TRUE(Load());
    // Without answers, every path returns 404. That says nothing about membership, so the team and
    // its stored id stay.
    answers.Set({});
    EXPECT_FALSE(Load());
    EXPECT_TRUE(teams.MyClan());
    EXPECT_EQ(StoredTeam(), "t1");
    // This reply is valid and contains no team, which means that the player has none. Load returns
    // false as before, but now the team is removed.
    answers.Set({{"/v1.0/teams/user", "{}"}});
    EXPECT_FALSE(Load());
    EXPECT_FALSE(teams.MyClan());
    EXPECT_EQ(StoredTeam(), "");
}

TEST_F(TeamManagerTest, TeamExistsEvenIfItsDetailsCannotBeLoaded) {
    // Only the creation has an answer, and every later request for details gets a 404. The name
    // and the id must therefore come from this reply.
    answers.Set({{"/v1.0/teams", R"({"id":"t2","name":"Kiwis","public":true,"memberCount":1})"}});
    EXPECT_TRUE(Finish(teams.CreateTeam("Kiwis", "", "", eClanType::Open, 0)));
    ASSERT_TRUE(teams.MyClan());
    EXPECT_EQ(teams.MyClan()->ClanName, "Kiwis");
    EXPECT_EQ(StoredTeam(), "t2");
}

TEST_F(TeamManagerTest, UnreachableTeamStaysUnchanged) {
    answers.Set({{"/v1.0/teams/user", otherTeam}, {membersPage, noMembers}});
    ASSERT_TRUE(Load());
    // Ignore the request for the team's score, which may still be under way.
    const auto isOurs = [](const LocalServer::Request& request) {
        return request.Target.find("leaderboard") == std::string::npos;
    };
    // The offline calls below must fail without reaching the server, so the number of requests has
    // to be the same at the end.
    const auto asked = std::ranges::count_if(server.Requests(), isOurs);
    Device::SetOffline(true);
    EXPECT_FALSE(Load());
    EXPECT_FALSE(Finish(teams.SendLives("ann")));
    EXPECT_FALSE(Finish(teams.JoinTeam("t2")));
    EXPECT_FALSE(Finish(teams.LeaveTeam()));
    EXPECT_FALSE(Finish(teams.SearchTeam("")));
    EXPECT_EQ(teams.MyClan()->ClanName, "Alpha");
    EXPECT_EQ(std::ranges::count_if(server.Requests(), isOurs), asked);
    // The setting is static and doesn't end with this fixture.
    Device::SetOffline(false);
}

TEST_F(TeamManagerTest, PlayerLeavesTheOldTeamFirstIfTheBackendRequiresIt) {
    // The number of the player's team on the server; 0 stands for no team.
    std::atomic<int> team = 1;
    std::atomic<int> refusal = 500;
    // Refuses to let the player into t2 while t1 is still the team. A DELETE sets the team to 0,
    // after which the same request succeeds and makes it 2.
    LocalServer strict([&](const LocalServer::Request& request) -> LocalServer::Response {
        if (request.Method == "DELETE") team = 0;
        if (request.Target == "/v1.0/teams/t2/requests") {
            if (team == 1) return {.Status = refusal};
            team = 2;
        }
        if (request.Target == "/v1.0/teams/user" && team > 0)
            return {.Body = Format(R"({{"team":{{"id":"t{0}","name":"Alpha"}}}})", team.load())};
        return {.Body = "{}"};
    });
    // From here on, the session uses this server instead of the fixture's.
    session.serverURL = strict.Address();
    ASSERT_TRUE(Load());
    const auto join = [this] { return Finish(teams.JoinTeam("t2")); };
    EXPECT_FALSE(join());
    EXPECT_EQ(StoredTeam(), "t1") << "after a server error, the player must keep the old team";
    // A conflict, unlike a server error, means that the old team is in the way. The manager then
    // leaves t1 and asks again, so one call to JoinTeam takes the server from 1 through 0 to 2.
    refusal = 409;
    EXPECT_TRUE(join());
    EXPECT_EQ(StoredTeam(), "t2");
}
