/*
 * Plays the life of teams against a real backend: founding, joining, leading and leaving them,
 * gifts between members, and the move to another account. Simulated players fill the server's own
 * teams and join those of real players, so many expected numbers are a sum of both kinds. The
 * fixture creates teams, reads them back through the team page and moves the clock, because
 * simulated players act as time passes. Visits matter as much as time: who was there last decides
 * who leads and who loses a place. After long jumps, a client has to renew its token before it
 * goes on.
 */
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "server/framework/Fields.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WorldTest.h"
#include "tests/kit/WrongClocks.h"

using namespace engine;
using kit::TestClient;
using server::Fields;

namespace {

// Gives an empty map for any other value, so a failed request shows up as a failed expectation
// instead of a crash.
Fields Object(const Value& value) { return Fields(value.As<Value::Map>() ? *value.As<Value::Map>() : Value::Map()); }

class TeamsTest : public kit::WorldTest {
protected:
    static void Pass(int minutes) { Clock::MoveWallClock(std::chrono::minutes(minutes)); }
    // The badge, the description and the required level have to stay in this order, because
    // Required reads the level by its position. The level is sent as text.
    static std::string Create(const TestClient& owner, bool open, int requiredLevel = 1) {
        const HttpResponse response =
            owner.Request("POST", "/v1.0/teams",
                          std::string(R"({"name":"Alpha","public":)") + (open ? "true" : "false") +
                              R"(,"metadata":[{"key":"badge","value":"clan_badge_3"},)"
                              R"({"key":"desc","value":"Hello"},{"key":"requiredLevel","value":")" +
                              std::to_string(requiredLevel) + "\"}]}");
        EXPECT_EQ(response.Status, 200) << response.Content;
        return Object(ParseJson(response.Content)).Text("id");
    }
    // Some tests call this only for the visit, and ignore the result.
    static Fields Own(const TestClient& player) { return Object(player.Get("/v1.0/teams/user")); }
    // Returns the lives from this giver that the player can claim. Simulated members may have sent some, too.
    static Value::List LivesFrom(const TestClient& giver, const TestClient& taker) {
        Value::List lives = Own(taker).Map("gifting").List("gifters");
        std::erase_if(lives, [&giver](const Value& life) { return Object(life).Text("id") != giver.id; });
        return lives;
    }
    static std::int64_t Members(const TestClient& player) { return Own(player).Map("team").Integer("memberCount"); }
    // Returns the first team in the search results that is open, or closed.
    static Fields FindTeam(const TestClient& player, bool open) {
        for (const Value& team : Object(player.Get("/v1.0/teams")).List("teams"))
            if (Object(team).Flag("public") == open && Members(team) < 20 && Required(team) == "0") return Object(team);
        ADD_FAILURE() << "found no suitable team";
        return {};
    }
    static std::int64_t Members(const Value& team) { return Object(team).Integer("memberCount"); }
    // Relies on the level being the third entry of the metadata.
    static std::string Required(const Value& team) { return Object(Object(team).List("metadata")[2]).Text("value"); }

    kit::RealBackend services;
};

}  // namespace

TEST_F(TeamsTest, SearchIgnoresCase) {
    const TestClient player;
    EXPECT_EQ(player.Post("/v1.0/teams", R"({"name":"Die Übermütigen","public":true,"metadata":[]})"), 200);
    // The texts are percent-encoded UTF-8, one in capitals and one in small letters. The first one
    // starts in the middle of the name, so a match needn't be at its beginning.
    for (const char* text : {"%C3%9CBERM%C3%9CTIG", "die%20%C3%BCber"})
        EXPECT_EQ(Object(player.Get(std::string("/v1.0/teams?name=") + text)).List("teams").size(), 1u) << text;
}

TEST_F(TeamsTest, OwnerCreatesEditsAndLeavesATeam) {
    const TestClient owner, friendly;
    const std::string team = Create(owner, true);
    // The steps build on each other, so their order matters. For example, the first request to
    // join fails because of the level. A score with 13 stars at level 5 is refused and changes
    // nothing, the one with 12 stars raises the player to level 5, and the same request then
    // succeeds. A second request conflicts with the waiting one, but is possible again after a
    // refusal.
    const struct {
        const TestClient& who;
        std::string method, path, body;
        int status;
    } steps[] = {
        {owner, "POST", "/v1.0/teams", R"({"name":"Beta","public":true,"metadata":[]})", 409},
        {friendly, "POST", "/v1.0/teams", R"({"name":"","public":true,"metadata":[]})", 400},
        {friendly, "PUT", "/v1.0/teams/" + team, R"({"public":true,"metadata":[]})", 403},
        {owner, "PUT", "/v1.0/teams/" + team, R"({"public":false,"metadata":[{"key":"requiredLevel","value":"5"}]})",
         200},
        {friendly, "POST", "/v1.0/teams/" + team + "/requests", "", 403},  // the level is too low
        {friendly, "POST", "/v2.0/leaderboard/score", R"({"name":"Bob","teamId":"","level":5,"stars":13})", 400},
        {friendly, "POST", "/v2.0/leaderboard/score", R"({"name":"Bob","teamId":"","level":5,"stars":12})", 200},
        {friendly, "POST", "/v1.0/teams/" + team + "/join", "", 403},  // closed
        {friendly, "POST", "/v1.0/teams/" + team + "/requests", "", 200},
        {friendly, "POST", "/v1.0/teams/" + team + "/requests", "", 409},
        {friendly, "GET", "/v1.0/teams/" + team + "/requests", "", 403},
        {owner, "PUT", "/v1.0/teams/" + team + "/requests", R"({"requesterId":"nobody","accept":true})", 404},
        {owner, "PUT", "/v1.0/teams/" + team + "/requests",
         R"({"requesterId":")" + friendly.id + R"(","accept":false})", 200},
        {friendly, "POST", "/v1.0/teams/" + team + "/requests", "", 200},
        {owner, "PUT", "/v1.0/teams/" + team + "/requests", R"({"requesterId":")" + friendly.id + R"(","accept":true})",
         200},
        {friendly, "DELETE", "/v1.0/teams/" + team + "/members/" + owner.id, "", 403},
        {friendly, "DELETE", "/v1.0/teams/users/" + owner.id + "/teams/" + team, "", 403},
        {owner, "DELETE", "/v1.0/teams/users/" + owner.id + "/teams/" + team, "", 200},
        {friendly, "PUT", "/v1.0/teams/" + team, R"({"public":true,"metadata":[]})", 200},  // the new owner
        {friendly, "POST", "/v1.0/gdpr/delete", R"({"aaid":""})", 200},
        {owner, "GET", "/v1.0/teams/" + team, "", 404},  // an empty team is deleted
    };
    // Prints the request with each failure, since one wrong step usually makes later ones fail,
    // too.
    for (const auto& step : steps)
        EXPECT_EQ(step.who.Request(step.method, step.path, step.body).Status, step.status)
            << step.method << " " << step.path << " " << step.body;
}

TEST_F(TeamsTest, SimulatedOwnersAcceptPlayers) {
    const TestClient player;
    EXPECT_FALSE(Own(player).Has("team"));
    // Both teams are chosen before the player joins one, as joining changes the member counts.
    const Fields open = FindTeam(player, true), closed = FindTeam(player, false);
    EXPECT_GT(Object(player.Get("/v1.0/teams/" + open.Text("id"))).Integer("helpCount"), 0);  // they help each other
    // In an open team, a request is enough to join at once.
    EXPECT_EQ(player.Post("/v1.0/teams/" + open.Text("id") + "/requests"), 200);
    EXPECT_EQ(Members(player), open.Integer("memberCount") + 1);
    EXPECT_EQ(player.Post("/v1.0/teams/" + closed.Text("id") + "/requests"), 403);  // still in the other team

    player.Request("DELETE", "/v1.0/teams/users/" + player.id + "/teams/" + open.Text("id"));
    EXPECT_EQ(player.Post("/v1.0/teams/" + closed.Text("id") + "/requests"), 200);
    // The request to the closed team is only waiting at first. The simulated owner accepts it some
    // minutes later.
    EXPECT_FALSE(Own(player).Has("team"));
    Pass(15);
    EXPECT_EQ(Own(player).Map("team").Text("id"), closed.Text("id"));
    // More applicants than the team has places.
    const std::vector<TestClient> others(50);
    for (const TestClient& one : others) EXPECT_EQ(one.Post("/v1.0/teams/" + closed.Text("id") + "/requests"), 200);
    Pass(15);
    for (const TestClient& one : others) Own(one);  // also replies to players for whom there was no place
    EXPECT_EQ(Members(player), 49) << "the team was full";
    const HttpResponse waiting = player.Request("GET", "/v1.0/teams/" + closed.Text("id") + "/requests");
    EXPECT_EQ(waiting.Status, 200) << "from now on, real members decide";

    // The search uses the first four letters of a simulated team's name, so it may find several
    // teams.
    const auto found = Object(player.Get("/v1.0/teams?name=" + closed.Text("name").substr(0, 4))).List("teams");
    EXPECT_FALSE(found.empty());
    for (const Value& team : found)
        EXPECT_TRUE(Object(team).Text("name").starts_with(closed.Text("name").substr(0, 4)));
}

TEST_F(TeamsTest, SimulatedPlayersJoinRealTeams) {
    TestClient open, closed;
    Create(open, true);
    const std::string team = Create(closed, false);
    Pass(90);
    open.RenewToken();
    closed.RenewToken();
    // Two simulated players have come in 90 minutes. In the open team they are members, which
    // makes 3 with the owner. In the closed one they wait as 2 applicants, because a real owner
    // decides there.
    EXPECT_EQ(Members(open), 3);
    EXPECT_EQ(Members(closed), 1);
    EXPECT_EQ(closed.Get("/v1.0/teams/" + team + "/requests").As<Value::List>()->size(), 2u);
}

TEST_F(TeamsTest, RealMembersInheritATeam) {
    TestClient founder, mate;
    const std::string team = Create(founder, true), join = "/v1.0/teams/" + team + "/join";
    const std::string leave = "/v1.0/teams/users/" + founder.id + "/teams/" + team;
    Pass(90);  // some simulated players join
    founder.RenewToken();
    mate.RenewToken();
    // Only the visit counts here. It comes before the mate joins.
    Own(founder);
    mate.Post(join);
    // Only the leader gets a list of applicants. Any other answer isn't a list.
    const auto leads = [&team](const TestClient& player) {
        return player.Get("/v1.0/teams/" + team + "/requests").As<Value::List>() != nullptr;
    };
    founder.Request("DELETE", leave);
    // The simulated members have been passed over in favour of the real one.
    EXPECT_TRUE(leads(mate));
    // Now only simulated players are left, and the team must survive that. An empty team would be
    // deleted.
    mate.Post("/v1.0/gdpr/delete", R"({"aaid":""})");
    founder.Post(join);
    EXPECT_TRUE(leads(founder)) << "simulated players give the team back";
}

// All but the first player found a team, and accept everybody who asks to join.
TEST_F(TeamsTest, SimulatedMembersStayForGoodWhileOthersFoundTeams) {
    // Plays one visit of a leader: renews the token, accepts every applicant and returns the
    // members by id, with name and level, for comparison with later visits.
    const auto visit = [](TestClient& leader) {
        leader.RenewToken();
        const std::string path = "/v1.0/teams/" + Own(leader).Map("team").Text("id");
        const Value applicants = leader.Get(path + "/requests");
        // No answer counts as no applicants. The conditional makes a temporary copy of the list,
        // which lives until the loop ends.
        for (const Value& applicant : applicants.IsNone() ? Value::List() : *applicants.As<Value::List>()) {
            const Value::Map reply{{"requesterId", Object(applicant).Text("id")}, {"accept", true}};
            EXPECT_EQ(leader.Request("PUT", path + "/requests", WriteJson(reply)).Status, 200);
        }
        std::map<std::string, std::pair<std::string, std::int64_t>> members;  // names and levels
        for (const Value& row : Object(leader.Get(path + "/members/page")).List("members"))
            members[Object(row).Text("id")] = {Object(row).Text("name"), Object(row).Integer("level")};
        return members;
    };
    std::vector<TestClient> leaders(8), others;
    constexpr int requiredLevels[] = {1, 50};
    // This player joins a team of the server instead of founding one, and serves as the
    // comparison.
    leaders[0].Post("/v1.0/teams/" + FindTeam(leaders[0], true).Text("id") + "/join");
    // Mixes open and closed teams with both levels: 1 is open with level 50, 2 closed with level
    // 1, 3 closed with level 50, 4 open with level 1, and so on.
    for (std::size_t index = 1; index < leaders.size(); ++index)
        Create(leaders[index], index % 4 < 2, requiredLevels[index % 2]);
    Pass(4 * 24 * 60);
    std::vector<decltype(visit(leaders[0]))> teams;
    for (TestClient& leader : leaders) teams.push_back(visit(leader));

    for (const int days : {9, 60, 120}) {
        // Each round adds 15 teams that want members as well, 45 in the end. The server must not
        // take them away from the older teams.
        for (int count = 0; count < 15; ++count) Create(others.emplace_back(), true);
        Pass(days * 24 * 60);
        // The founder and 15 others.
        for (TestClient& other : others) EXPECT_EQ(visit(other).size(), 16u);
        for (std::size_t index = 0; index < leaders.size(); ++index) {
            const auto members = visit(leaders[index]);
            EXPECT_EQ(members.size(), index == 0 ? teams[0].size() : 16u);
            // Goes through the members of the last visit and stores the new ones for the next
            // round, so each round is compared with the one before.
            for (const auto& [id, before] : std::exchange(teams[index], members)) {
                ASSERT_TRUE(members.contains(id)) << before.first << " has left after " << days << " days";
                const auto& [name, level] = members.at(id);
                EXPECT_EQ(name, before.first);
                // Simulated members may rise but not fall, and are at least at the level that
                // their team requires. The leader is a real player who hasn't played, so level 1
                // is enough.
                EXPECT_GE(level, id == leaders[index].id
                                     ? 1
                                     : std::max<std::int64_t>(before.second, requiredLevels[index % 2]))
                    << name;
            }
        }
    }
    // The members of the server's own team may be on the leaderboard, so only the founded teams
    // are checked.
    teams.erase(teams.begin());
    for (const Value& row : Object(leaders[0].Get("/v1.0/leaderboard/global/players")).List("scores"))
        for (const auto& founded : teams)
            EXPECT_FALSE(founded.contains(Object(row).Text("uid"))) << "they would push others off the leaderboard";
}

// Otherwise, the game couldn't load them any more.
TEST_F(TeamsTest, StrangersCannotMakeListsHuge) {
    const TestClient owner, leader;
    const std::string open = Create(owner, true), closed = Create(leader, false);
    for (int number = 0; number < 110; ++number) {
        // Each round needs a new player, since a player can buy only one pass per season.
        const TestClient stranger;
        stranger.Post("/v1.0/teams/" + open + "/join");
        EXPECT_EQ(stranger.Post("/v1.0/battlepass", R"({"transactionId":")" + stranger.id + "\"}"), 200);
        // The gift stays with the team's members although the buyer leaves at once. That way, a
        // single place in the team would be enough for any number of gifts.
        stranger.Request("DELETE", "/v1.0/teams/users/" + stranger.id + "/teams/" + open);
        stranger.Post("/v1.0/teams/" + closed + "/requests");
    }
    const Value applicants = leader.Get("/v1.0/teams/" + closed + "/requests");
    // The list ends at 100 of 110 applicants, and so does the list of gifts below.
    EXPECT_EQ(applicants.As<Value::List>()->size(), 100u);
    EXPECT_EQ(Own(owner).List("battlePassRewards").size(), 100u);
}

TEST_F(TeamsTest, OnlyFullTeamsGiveUpPlaces) {
    TestClient owner, friendly;
    const TestClient patient;
    const std::string team = Create(owner, false), path = "/v1.0/teams/" + team;
    // Asks while the team is closed. The request has to outlast the opening of the team and all
    // that follows.
    EXPECT_EQ(patient.Post(path + "/requests"), 200);
    owner.Request("PUT", path, R"({"public":true,"metadata":[]})");
    // Renews the tokens of both players who go on, and returns the number of members that the
    // owner sees then.
    const auto pass = [&](int days) {
        Pass(days * 24 * 60);
        owner.RenewToken();
        friendly.RenewToken();
        return Members(owner);
    };
    // The owner and 15 simulated players.
    EXPECT_EQ(pass(4), 16);
    const std::vector<TestClient> strangers(49);
    // Together, 16 members and 49 strangers would be 65, but a team holds 50. The 15 simulated
    // ones have to leave for everybody to get in.
    const auto fill = [&] {
        for (const TestClient& stranger : strangers) EXPECT_EQ(stranger.Post(path + "/join"), 200);
        EXPECT_EQ(Members(owner), 50) << "simulated members make room";
    };
    fill();
    for (const TestClient& stranger : strangers)
        stranger.Request("DELETE", "/v1.0/teams/users/" + stranger.id + "/teams/" + team);
    // This needs no time to pass: the simulated members are back at the owner's next visit.
    EXPECT_EQ(Members(owner), 16) << "others come again";
    fill();
    // All 50 members are real now, so nobody makes room.
    EXPECT_EQ(friendly.Post(path + "/join"), 403);
    EXPECT_EQ(pass(34), 50) << "members may go on holiday";
    EXPECT_EQ(friendly.Post(path + "/join"), 403);
    // After 36 days without a visit, a member can lose the place. Only one of the 49 absent
    // members goes, so that one player can join.
    EXPECT_EQ(pass(2), 49);
    EXPECT_EQ(friendly.Post(path + "/join"), 200);
    // The friend has taken the free place, so the patient player needs another one from the absent
    // members.
    owner.Request("PUT", path + "/requests", R"({"requesterId":")" + patient.id + R"(","accept":true})");
    EXPECT_THAT(WriteJson(owner.Get(path + "/members/page")), testing::HasSubstr(patient.id));
}

TEST_F(TeamsTest, StrangersCannotHideOpenTeams) {
    std::vector<TestClient> strangers(50);
    std::vector<std::string> teams;
    for (const TestClient& stranger : strangers) teams.push_back(Create(stranger, true));
    Pass(4 * 24 * 60);
    // Each team fills up with simulated members while it is open and is then closed. If such teams
    // stayed at the top of the list, new players would find nothing to join.
    for (std::size_t index = 0; index < teams.size(); ++index) {
        strangers[index].RenewToken();
        EXPECT_EQ(Members(strangers[index]), 16);
        strangers[index].Request("PUT", "/v1.0/teams/" + teams[index], R"({"public":false,"metadata":[]})");
    }
    const Value::List list = Object(TestClient().Get("/v1.0/teams")).List("teams");
    EXPECT_EQ(list.size(), 50u);
    // Each team is tried by a new player, and the first ten have to take one at once.
    for (std::size_t place = 0; place < 10; ++place)
        EXPECT_EQ(TestClient().Post("/v1.0/teams/" + Object(list.at(place)).Text("id") + "/join"), 200);
}

TEST_F(TeamsTest, ServerFoundsTeamsWhenItsOwnFillUp) {
    const TestClient player;
    // The leaderboard lists the teams, so its length shows whether new ones were founded.
    const auto countTeams = [&player] {
        return player.Get("/v1.0/leaderboard/global/teams").As<Value::List>()->size();
    };
    const std::size_t before = countTeams();
    for (int filled = 0; filled < 2; ++filled) {
        // Read again in each round, because the team that was just filled should no longer be the
        // first.
        const Value team = Object(player.Get("/v1.0/teams")).List("teams").at(0);
        // Starts from the present number of members, so a team of 20 would get ten more.
        for (std::int64_t members = Members(team); members < 30; ++members)
            EXPECT_EQ(TestClient().Post("/v1.0/teams/" + Object(team).Text("id") + "/join"), 200);
    }
    Pass(1);
    // At least one new team for each one that was filled.
    EXPECT_GE(countTeams(), before + 2);
}

// A closed team without a leader would be closed for good.
TEST_F(TeamsTest, SomebodyAcceptsPlayersWhileTheLeaderIsAway) {
    TestClient leader, mate, loner;
    // The first team has a second real member who can take over. In the other one, the loner is
    // the only real player.
    const std::string team = Create(leader, true), path = "/v1.0/teams/" + team, other = Create(loner, false);
    EXPECT_EQ(mate.Post(path + "/join"), 200);
    // Closed only after the mate has joined, as nobody can join a closed team directly.
    leader.Request("PUT", path, R"({"public":false,"metadata":[]})");
    // Asking counts as a visit, too, because the token is renewed. The order of the calls below
    // therefore matters.
    const auto leads = [&path](TestClient& player) {
        player.RenewToken();
        return player.Request("GET", path + "/requests").Status == 200;
    };
    // The limit for absence lies between 34 and 36 days, just like the one for giving up places.
    Pass(34 * 24 * 60);
    EXPECT_FALSE(leads(mate));
    Pass(2 * 24 * 60);
    EXPECT_TRUE(leads(mate));
    const TestClient newcomer;
    EXPECT_EQ(newcomer.Post("/v1.0/teams/" + other + "/requests"), 200);
    Pass(15);
    EXPECT_EQ(Own(newcomer).Map("team").Text("id"), other) << "all members are away";
    // The leader has to come back first. Only then does the mate lose the lead.
    EXPECT_TRUE(leads(leader)) << "is back";
    EXPECT_FALSE(leads(mate));
}

TEST_F(TeamsTest, LivesAreRequestedSentAndClaimedOnce) {
    TestClient asker;
    const TestClient helper;
    const std::string team = Create(asker, true);
    // Without a team, there is nobody to ask.
    EXPECT_EQ(helper.Post("/v1.0/gifting/request"), 403);
    helper.Post("/v1.0/teams/" + team + "/requests");
    const Fields asked = Object(ParseJson(asker.Request("POST", "/v1.0/gifting/request").Content));
    // Four hours after the request, which was made at the start time, 12:00 in UTC.
    EXPECT_EQ(asked.Text("nextRequest"), "2026-03-01T16:00:00Z");
    EXPECT_EQ(asked.Map("request").Text("id"), asker.id);
    EXPECT_FALSE(asked.Map("request").Flag("helped"));
    EXPECT_EQ(asker.Post("/v1.0/gifting/request"), 409);

    EXPECT_EQ(helper.Post("/v1.0/gifting/requests/" + asker.id + "/help"), 200);
    EXPECT_EQ(helper.Post("/v1.0/gifting/requests/" + asker.id + "/help"), 409);
    // The helper hasn't asked for anything, so there is no request to answer.
    EXPECT_EQ(asker.Post("/v1.0/gifting/requests/" + helper.id + "/help"), 404);
    EXPECT_EQ(Own(helper).Map("gifting").Integer("helpCount"), 1);
    // The flag depends on who looks: for the helper, it says that this request is done.
    EXPECT_TRUE(Object(Own(helper).Map("gifting").List("requesters")[0]).Flag("helped"));

    const Value::List gifts = LivesFrom(helper, asker);
    ASSERT_EQ(gifts.size(), 1u);
    // A life is identified by its giver and by the value under "gifted", which has to be sent back
    // as it was received.
    const std::string claim =
        WriteJson(Value::Map{{"gifterId", helper.id}, {"gifted", Object(gifts[0]).Text("gifted")}});
    // The giver can't claim the life that was meant for somebody else.
    EXPECT_EQ(helper.Post("/v1.0/gifting/claim", claim), 409);
    EXPECT_EQ(asker.Post("/v1.0/gifting/claim", claim), 200);
    // Repeats the claim at once, after 30 and after 60 days. Each time, the reply is a success but
    // the life doesn't come back.
    for (int tries = 0; tries < 3; ++tries) {
        EXPECT_TRUE(LivesFrom(helper, asker).empty());
        EXPECT_EQ(asker.Post("/v1.0/gifting/claim", claim), 200) << "the first reply may have been lost";
        Pass(30 * 24 * 60);
        asker.RenewToken();
    }
}

TEST_F(TeamsTest, SimulatedMembersAskForLivesAndSendThem) {
    TestClient player, founder;
    player.Post("/v1.0/teams/" + FindTeam(player, true).Text("id") + "/requests");
    Create(founder, true);
    // Copies are enough here. Further below, pointers are needed, because renewing a token changes
    // the client.
    for (const TestClient& asker : {player, founder}) {
        EXPECT_EQ(asker.Post("/v1.0/gifting/request"), 200);
        EXPECT_TRUE(Own(asker).Map("gifting").List("gifters").empty());
    }
    Pass(6 * 24 * 60);
    for (TestClient* const asker : {&founder, &player}) {
        asker->RenewToken();
        // Several days with one request bring at least one life, but no more than five.
        EXPECT_THAT(Own(*asker).Map("gifting").List("gifters").size(),
                    testing::AllOf(testing::Ge(1u), testing::Le(5u)));
    }
    const Fields gifting = Own(player).Map("gifting");
    // Looks for a simulated member who still needs help: not the player, and with fewer than five
    // helpers. If there is none, the id stays empty and the first request below fails.
    std::string asking;
    for (const Value& request : gifting.List("requesters"))
        if (Object(request).Text("id") != player.id && Object(request).Integer("helpCount") < 5)
            asking = Object(request).Text("id");
    // The second attempt shows that each player can help a request only once.
    for (const int status : {200, 409}) {
        EXPECT_EQ(player.Post("/v1.0/gifting/requests/" + asking + "/help"), status);
        Pass(1);
    }
}

// The simulated players are created while the clock is a year ahead. Later players have wrong clocks while they win
// stars and ask for lives.
TEST_F(TeamsTest, TeamsAndContestsSurviveWrongClocks) {
    // A fixed seed, so each run draws the same clocks.
    Random dice(1);
    // How far the clock is ahead of the right time.
    Ticks off = std::chrono::days(365);
    Clock::MoveWallClock(off);
    // The first request to the server, made while the clock is wrong.
    TestClient().Get("/v1.0/teams");
    for (int trip = kit::Rounds(20); trip > 0; --trip) {
        // Collects the settings of the clock, so that a failure can be understood and repeated.
        std::string story;
        TestClient player;
        const auto set = [&](Ticks to) {
            story += fmt::format(" {}min", std::chrono::round<std::chrono::minutes>(to).count());
            // The clock is moved by a difference. From a year ahead back to the right time, this
            // is 0 - 365 days.
            Clock::MoveWallClock(to - off);
            off = to;
            player.RenewToken();
        };
        const auto post = [&player] {
            return player.Post("/v1.0/startournament/score", R"({"stars":1,"scoredAt":"2026-03-01T11:59:55Z"})");
        };
        player.Post("/v1.0/teams/" + FindTeam(player, true).Text("id") + "/requests");
        for (int settings = dice.Range(0, 5); settings > 0; --settings) {
            post();
            player.Post("/v1.0/gifting/request");
            set(kit::DrawWrongClock(dice));
            Own(player);
        }
        set({});
        player.Post("/v1.0/startournament/end");  // ends an old contest, if there is one
        // A new player has never seen a wrong clock, so this is the right end of the contest. The
        // travelled player has to get the same one.
        const std::string end = Object(TestClient().Get("/v1.0/startournament")).Text("end");
        EXPECT_EQ(Object(player.Get("/v1.0/startournament")).Text("end"), end) << story;
        EXPECT_EQ(post(), 200) << story;

        Own(player);
        // The right time itself goes on here, by seven hours in each round. The clock stays right,
        // so "off" remains 0.
        Pass(4 * 60);
        player.RenewToken();
        Own(player);
        // Requests that were made under a wrong clock, perhaps in the far future, must not block
        // this one for longer than the usual four hours.
        EXPECT_EQ(player.Post("/v1.0/gifting/request"), 200) << story;
        Pass(3 * 60);
        player.RenewToken();
        EXPECT_GE(Own(player).Map("gifting").List("gifters").size(), 1u) << story;
        player.Post("/v1.0/gdpr/delete", R"({"aaid":""})");  // makes room in the team
    }
}

TEST_F(TeamsTest, MembershipMovesToThePlayersNewAccount) {
    const TestClient before, after;
    const std::string team = Create(before, true);
    EXPECT_EQ(before.Post("/v1.0/battlepass", R"({"transactionId":"t1"})"), 200);
    const std::string path = "/v1.0/teams/users/" + after.id + "/replace";
    // Moving an account needs a valid token of the old account, and only the new account can ask
    // for it.
    EXPECT_EQ(after.Post(path, R"({"idToken":"made up"})"), 403);
    EXPECT_EQ(before.Post(path, R"({"idToken":")" + before.token + R"("})"), 403);
    EXPECT_EQ(after.Post(path, R"({"idToken":")" + before.token + R"("})"), 200);
    EXPECT_EQ(Own(after).Map("team").Text("id"), team);
    EXPECT_FALSE(Own(before).Has("team"));
    const Value::List members = Object(after.Get("/v1.0/teams/" + team + "/members/page")).List("members");
    // The season pass moves along with the membership.
    EXPECT_EQ(Object(members.at(0)).Text("seasonPass"), "qzp_2026_03_01_30");
    // Only the owner can edit a team, so the lead has moved as well.
    EXPECT_EQ(after.Request("PUT", "/v1.0/teams/" + team, R"({"public":true,"metadata":[]})").Status, 200);
}

// A guest can't sign in, so nobody returns to it once its player has continued in another account.
TEST_F(TeamsTest, FormerGuestLeadsATeamOnlyWithoutOtherPlayers) {
    const TestClient guest, account, member;
    const std::string team = Create(guest, true), edit = R"({"public":true,"metadata":[]})";
    const auto join = [&team](const TestClient& player) {
        EXPECT_EQ(player.Post("/v1.0/teams/" + team + "/join"), 200);
    };
    // The check is an edit, and an edit is also a sign that the player is still there. It leaves
    // the team open, too.
    const auto isOwner = [&](const TestClient& player) {
        return player.Request("PUT", "/v1.0/teams/" + team, edit).Status == 200;
    };
    // Sends a guest token, not the id token of the other tests. This says that nobody will return
    // to the guest.
    const auto leaveGuest = [&](const TestClient& former) {
        EXPECT_EQ(
            account.Post("/v1.0/teams/users/" + account.id + "/replace", R"({"guestToken":")" + former.token + R"("})"),
            200);
    };
    join(member);
    leaveGuest(guest);
    EXPECT_TRUE(isOwner(member));
    EXPECT_EQ(Members(member), 2) << "the guest keeps its place";

    // Closed again, so that the newcomer below has to wait for somebody to accept the request.
    EXPECT_EQ(member.Request("PUT", "/v1.0/teams/" + team, R"({"public":false,"metadata":[]})").Status, 200);
    leaveGuest(member);
    const TestClient newcomer;
    EXPECT_EQ(newcomer.Post("/v1.0/teams/" + team + "/requests"), 200);
    Pass(15);
    // The two former guests and the newcomer.
    EXPECT_EQ(Members(newcomer), 3) << "nobody else can accept the newcomer";
    EXPECT_TRUE(isOwner(newcomer));
    EXPECT_TRUE(isOwner(member)) << "plays on with a copied phone";
    // The edit of the former guest on the line above counted as a return and took the lead back.
    EXPECT_FALSE(isOwner(newcomer));
}

TEST_F(TeamsTest, LeaderWhoHasAlsoJoinedAsAGuestStaysTheLeader) {
    const TestClient leader, guest, member;
    const std::string team = Create(leader, true);
    EXPECT_EQ(member.Post("/v1.0/teams/" + team + "/join"), 200);
    // The guest joins later than the member. If the guest's membership replaced the leader's
    // during the move, the member would have been there longer and could take the lead.
    Pass(1);
    EXPECT_EQ(guest.Post("/v1.0/teams/" + team + "/join"), 200);
    EXPECT_EQ(leader.Post("/v1.0/teams/users/" + leader.id + "/replace", R"({"idToken":")" + guest.token + R"("})"),
              200);
    EXPECT_EQ(leader.Request("PUT", "/v1.0/teams/" + team, R"({"public":true,"metadata":[]})").Status, 200);
}

TEST_F(TeamsTest, RequestToJoinMovesToThePlayersNewAccount) {
    const TestClient owner, before, after;
    const std::string requests = "/v1.0/teams/" + Create(owner, false) + "/requests";
    EXPECT_EQ(before.Post(requests), 200);
    EXPECT_EQ(after.Post("/v1.0/teams/users/" + after.id + "/replace", R"({"idToken":")" + before.token + R"("})"),
              200);
    // The request must no longer depend on the old account, or it would vanish together with it.
    EXPECT_EQ(before.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    const std::string accept = R"({"requesterId":")" + after.id + R"(","accept":true})";
    EXPECT_EQ(owner.Request("PUT", requests, accept).Status, 200);
    EXPECT_EQ(Members(after), 2);
}

TEST_F(TeamsTest, ChangingTeamsNeverLeavesAPlayerWithoutOne) {
    const TestClient player, owner, other;
    const std::string first = Create(owner, true), next = Create(other, true);
    EXPECT_EQ(player.Post("/v1.0/teams/" + first + "/requests"), 200);
    const std::string demanding = R"({"public":true,"metadata":[{"key":"requiredLevel","value":"50"}]})";
    other.Request("PUT", "/v1.0/teams/" + next, demanding);
    // The switch is refused because of the level. The player must not have left the first team by
    // then.
    EXPECT_EQ(player.Post("/v1.0/teams/" + next + "/requests"), 403);
    EXPECT_EQ(Own(player).Map("team").Text("id"), first);
    // Without metadata, the team requires no level any more.
    other.Request("PUT", "/v1.0/teams/" + next, R"({"public":true,"metadata":[]})");
    EXPECT_EQ(player.Post("/v1.0/teams/" + next + "/requests"), 200);
    EXPECT_EQ(Own(player).Map("team").Text("id"), next);
    // The switch has also removed the player from the first team, so only its owner is left.
    EXPECT_EQ(Members(owner), 1);
}

TEST_F(TeamsTest, GiftsRemainAfterTheGiverIsDeleted) {
    TestClient taker;
    const TestClient giver;
    const std::string team = Create(taker, true);
    giver.Post("/v1.0/teams/" + team + "/requests");
    taker.Post("/v1.0/gifting/request");
    EXPECT_EQ(giver.Post("/v1.0/gifting/requests/" + taker.id + "/help"), 200);
    // The name has to be set before the purchase, so that the gift can show it.
    giver.Post("/v1.0/player", R"({"name":"Bob"})");
    EXPECT_EQ(giver.Post("/v1.0/battlepass", R"({"transactionId":"t1"})"), 200);
    const auto passes = [&taker] {
        std::map<std::string, std::string> names;  // names of the givers, by gift
        for (const Value& gift : Own(taker).List("battlePassRewards"))
            names[Object(gift).Text("id")] = Object(gift).Text("name");
        return names;
    };
    const auto first = passes();
    ASSERT_EQ(first.size(), 1u);
    EXPECT_EQ(first.begin()->second, "Bob");
    EXPECT_EQ(giver.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    // The gift keeps its id, which the taker needs, but loses the name of the deleted player.
    EXPECT_EQ(passes(), (std::map<std::string, std::string>{{first.begin()->first, ""}}));
    const TestClient next;
    next.Post("/v1.0/teams/" + team + "/requests");
    EXPECT_EQ(next.Post("/v1.0/battlepass", R"({"transactionId":"t2"})"), 200);
    EXPECT_EQ(passes().size(), 2u) << "each purchase gives its own gift";
    // Moves the account there and back, to see that gifts and requests neither get lost nor double
    // on the way.
    const TestClient elsewhere;
    EXPECT_EQ(
        elsewhere.Post("/v1.0/teams/users/" + elsewhere.id + "/replace", R"({"idToken":")" + taker.token + R"("})"),
        200);
    EXPECT_EQ(Own(elsewhere).List("battlePassRewards").size(), 2u);
    EXPECT_EQ(Own(elsewhere).Map("gifting").List("requesters").size(), 1u) << "the request for lives";
    EXPECT_EQ(taker.Post("/v1.0/teams/users/" + taker.id + "/replace", R"({"idToken":")" + elsewhere.token + R"("})"),
              200);
    Pass(30 * 24 * 60);
    taker.RenewToken();
    const Value::List lives = LivesFrom(giver, taker);
    ASSERT_EQ(lives.size(), 1u);
    // Built from the taker's list, but sent by the next account. The move must therefore keep both
    // values unchanged.
    const Value::Map claim{{"gifterId", giver.id}, {"gifted", Object(lives[0]).Text("gifted")}};
    // The player continues with another account.
    const TestClient after;
    EXPECT_EQ(after.Post("/v1.0/teams/users/" + after.id + "/replace", R"({"idToken":")" + taker.token + R"("})"), 200);
    EXPECT_EQ(LivesFrom(giver, after).size(), 1u);
    EXPECT_EQ(after.Post("/v1.0/gifting/claim", WriteJson(claim)), 200);
}

TEST_F(TeamsTest, SeasonPassGivesAGiftToTeamMates) {
    TestClient buyer, other;
    const std::string team = Create(buyer, true);
    other.Post("/v1.0/teams/" + team + "/requests");
    const std::string purchase = R"({"gamedataHash":"","transactionId":"t1","testMode":false})";
    // The same transaction may arrive twice, for instance when a reply is lost. It succeeds again,
    // but gives no second gift.
    EXPECT_EQ(buyer.Post("/v1.0/battlepass", purchase), 200);
    EXPECT_EQ(buyer.Post("/v1.0/battlepass", purchase), 200);
    EXPECT_EQ(buyer.Post("/v1.0/battlepass", R"({"transactionId":"made up"})"), 409) << "only one pass per season";
    const Value::List gifts = Own(other).List("battlePassRewards");
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_TRUE(Object(gifts[0]).Text("id").starts_with("qzp_2026_03_01_30#"));
    // The buyer gets no gift from the own purchase.
    EXPECT_TRUE(Own(buyer).List("battlePassRewards").empty());

    // The season ends at midnight in UTC-8.
    Clock::MoveWallClock(std::chrono::days(31) - std::chrono::hours(4) - std::chrono::minutes(1));
    // The test starts on 1 March at 12:00 in UTC. Adding 31 days less 4 hours and 1 minute gives 1
    // April, 07:59, which is 23:59 on 31 March in UTC-8. The gift is still there in this last
    // minute.
    other.RenewToken();
    EXPECT_EQ(Own(other).List("battlePassRewards").size(), 1u);
    Clock::MoveWallClock(std::chrono::minutes(1));
    EXPECT_TRUE(Own(other).List("battlePassRewards").empty());
    buyer.RenewToken();
    // The limit of one pass per season starts anew, so another transaction works now.
    EXPECT_EQ(buyer.Post("/v1.0/battlepass", R"({"transactionId":"t2"})"), 200);
    EXPECT_EQ(Own(other).List("battlePassRewards").size(), 1u);
}
