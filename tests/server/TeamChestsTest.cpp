/*
 * Checks the weekly chest of a team through a real backend: how its target follows the members,
 * for which team stars count, and how long a full chest can be opened. Chests reads a player's
 * team page into Chest values, Win posts stars for one of them, and Pass moves the clock, so each
 * test is a series of visits spread over days or weeks. A client that goes on after such a jump
 * renews its token first. The tests rely on the start time: the first chest ends on the next
 * morning, so a jump of one day leads into a fresh week.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "server/framework/Fields.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::TestClient;
using server::Fields;

namespace {

// Anything but a map becomes an empty map, so the tests can look into error replies without
// following a null pointer.
Fields Object(const Value& value) { return Fields(value.As<Value::Map>() ? *value.As<Value::Map>() : Value::Map()); }

// A player without a team gets a chest without a target, for which the numbers stay 0.
struct Chest {
    std::string id, end, team;
    std::int64_t stars = 0, target = 0;
    std::size_t members = 0;

    // Without the first condition, 0 stars of 0 would count as full.
    bool IsFull() const { return target > 0 && stars >= target; }
};

class TeamChestsTest : public kit::WorldTest {
protected:
    // Takes parts of a day, too: 0.5 becomes 720 minutes.
    static void Pass(double days) { Clock::MoveWallClock(std::chrono::minutes(static_cast<int>(days * 24 * 60))); }
    static std::string Found(const TestClient& owner) {
        const HttpResponse reply = owner.Request("POST", "/v1.0/teams", R"({"name":"A","public":true,"metadata":[]})");
        return Object(ParseJson(reply.Content)).Text("id");
    }
    // This week's chest is the last one.
    static std::vector<Chest> Chests(const TestClient& player) {
        std::vector<Chest> chests;
        for (const Value& one : Object(player.Get("/v1.0/teams/user")).List("chests")) {
            const Fields chest = Object(one);
            Chest& read = chests.emplace_back(Chest{chest.Text("id"), chest.Text("end"), chest.TextOr("team", "")});
            // Leaves stars, target and members at 0.
            if (!chest.Has("target")) continue;
            read.stars = chest.Integer("stars");
            read.target = chest.Integer("target");
            std::int64_t sum = 0;
            for (const Value& member : chest.List("members")) sum += Object(member).Integer("stars");
            // For example, a player wins 3 stars and leaves: the team keeps 3, while the members
            // still listed have 0.
            EXPECT_LE(sum, read.stars) << "former members aren't listed";
            read.members = chest.List("members").size();
        }
        return chests;
    }
    // Sends the team of the chest, not the player's present one, so stars can arrive after a
    // change of teams. A message id marks a repeated request.
    static int Win(const TestClient& player, const Chest& chest, int stars, const std::string& messageId = {}) {
        const Value::Map post{{"id", chest.id}, {"team", chest.team}, {"stars", stars}};
        return player.Request("POST", "/v1.0/teams/chest", WriteJson(post), messageId).Status;
    }

    kit::RealBackend services;
};

}  // namespace

// Each member wins two stars a day. In the third week, one of them wins nothing on the last day.
TEST_F(TeamChestsTest, AsksTheSameOfEachMemberInAllTeams) {
    // In a full week, five friends win 5 * 7 * 2 = 70 stars and a single player 14, which has to
    // fill the chest. With one visit less, 68 and 12 must not be enough.
    struct Team {
        const char* name;
        std::vector<TestClient> members;
    };
    Team teams[] = {{"five friends", std::vector<TestClient>(5)},
                    {"alone", std::vector<TestClient>(1)},
                    {"joined a simulated team", std::vector<TestClient>(1)}};
    // Read before the test founds its own teams, so the first entry is a simulated team.
    const Value::List simulated = Object(teams[0].members[0].Get("/v1.0/teams")).List("teams");
    const std::string ids[] = {Found(teams[0].members[0]), Found(teams[1].members[0]),
                               Object(simulated.at(0)).Text("id")};
    for (std::size_t index = 0; index < std::size(teams); ++index)
        for (const TestClient& member : teams[index].members) member.Post("/v1.0/teams/" + ids[index] + "/join");
    // The first chest ends within this day. The weeks below then begin a few hours after a chest
    // has started.
    Pass(1);
    for (int week = 1; week <= 3; ++week) {
        for (int day = 1; day <= 7; ++day, Pass(1))
            for (Team& team : teams)
                for (TestClient& member : team.members) {
                    member.RenewToken();
                    const bool isMissing = week == 3 && day == 7 && &member == &team.members[0];
                    if (!isMissing) EXPECT_EQ(Win(member, Chests(member).back(), 2), 200);
                }
        for (Team& team : teams) {
            team.members[0].RenewToken();
            // The seventh Pass has led into the next week, so the finished chest is now the first
            // in the list.
            const Chest chest = Chests(team.members[0]).front();
            EXPECT_EQ(chest.IsFull(), week < 3)
                << team.name << ", week " << week << ": " << chest.stars << " of " << chest.target;
        }
    }
}

TEST_F(TeamChestsTest, TargetFollowsTheMembersUntilTheChestIsFull) {
    TestClient player;
    const TestClient stranger, other;
    const std::string join = "/v1.0/teams/" + Found(player) + "/join";
    const auto target = [&player] { return Chests(player).back().target; };
    Pass(1);
    player.RenewToken();
    const std::int64_t alone = target();
    const TestClient visitor;
    EXPECT_EQ(visitor.Post(join), 200);
    EXPECT_GT(target(), alone);
    EXPECT_EQ(visitor.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    EXPECT_EQ(target(), alone);
    // Exactly the target for one member, which is just enough to fill the chest.
    EXPECT_EQ(Win(player, Chests(player).back(), static_cast<int>(alone)), 200);
    // A new member would raise the target again, but a full chest has to stay full.
    EXPECT_EQ(TestClient().Post(join), 200);
    EXPECT_TRUE(Chests(player).back().IsFull());
    // The chest was filled on 2 March at noon and ended on 9 March. This leads to 15 March, less
    // than a day before the next week ends.
    Pass(13);
    player.RenewToken();
    EXPECT_TRUE(Chests(player).front().IsFull()) << "the player can open it until the end of the next week";
}

TEST_F(TeamChestsTest, MemberWhoReturnsOnTheLastDayHardlyRaisesTheTarget) {
    TestClient player, mate;
    EXPECT_EQ(mate.Post("/v1.0/teams/" + Found(player) + "/join"), 200);
    std::int64_t target = Chests(player).back().target;
    for (int week = 0; week < 2; ++week) {
        // Only the player visits, so the mate counts as absent in the following weeks.
        Pass(7);
        player.RenewToken();
        target = Chests(player).back().target;
    }
    // Now it is 16 March, midnight in UTC, and the chest ends at 08:00. The mate can't win a whole
    // week's stars in the rest.
    Pass(0.5);
    mate.RenewToken();
    EXPECT_LT(Chests(mate).back().target, target + 5);
}

TEST_F(TeamChestsTest, StarsCountOnceForTheTeamInWhichTheyWereWon) {
    TestClient player, mate, starless, stranger;
    EXPECT_EQ(Chests(player).back().target, 0) << "there is no chest without a team";
    EXPECT_EQ(Win(player, Chests(player).back(), 1), 409);
    const std::string team = Found(mate), next = Found(stranger);
    // The loop works on copies of the clients, which is enough for sending requests.
    for (const TestClient& each : {player, starless}) each.Post("/v1.0/teams/" + team + "/join");
    const Chest chest = Chests(player).back();
    EXPECT_EQ(chest.end, "2026-03-02T08:00:00Z");
    EXPECT_EQ(Win(player, chest, 1), 200);
    player.Post("/v1.0/teams/" + next + "/join");
    // The player has left by now, but the chest names the old team. Both attempts have the same
    // message id, so the team has 1 + 2 = 3 stars and not 5.
    for (int attempt = 0; attempt < 2; ++attempt)
        EXPECT_EQ(Win(player, chest, 2, "won before, but the connection had failed"), 200);
    EXPECT_EQ(Chests(mate).back().stars, 3);
    EXPECT_EQ(Chests(mate).back().members, 2u) << "only those who are still there";
    EXPECT_EQ(Chests(player).back().stars, 0);
    EXPECT_EQ(Win(stranger, chest, 1), 403);
    // The chest of an earlier week is closed, even for a member.
    EXPECT_EQ(Win(mate, {.id = "2026-02-01", .team = team}, 1), 409);

    // The player signs in to an older account.
    const TestClient older;
    // The token of the present account proves that the player owns it.
    older.Post("/v1.0/teams/users/" + older.id + "/replace", R"({"idToken":")" + player.token + "\"}");
    player = older;

    // The last stars arrive after the end.
    for (const auto& [days, status] : {std::pair(1, 200), {7, 409}}) {
        Pass(days);
        for (TestClient* each : {&player, &mate, &starless, &stranger}) each->RenewToken();
        EXPECT_EQ(Win(mate, chest, 2), status);
        stranger.Post("/v1.0/teams/" + team + "/join");
        // After the deadline, the closed chest is the answer for strangers as well as for members.
        EXPECT_EQ(Win(stranger, chest, 1), status == 200 ? 403 : 409) << "the stranger wasn't in the team that week";
        for (const TestClient& each : {player, mate, starless, stranger}) {
            // The full chest waits for everybody who was in the team that week: also for starless,
            // who won nothing, and for the player, who has changed both team and account.
            const bool isWaiting = status == 200 && each.id != stranger.id;
            EXPECT_EQ(std::ranges::any_of(Chests(each), &Chest::IsFull), isWaiting);
        }
    }
}
