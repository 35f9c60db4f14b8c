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

Fields Object(const Value& value) { return Fields(value.As<Value::Map>() ? *value.As<Value::Map>() : Value::Map()); }

struct Chest {
    std::string id, end, team;
    std::int64_t stars = 0, target = 0;
    std::size_t members = 0;

    bool IsFull() const { return target > 0 && stars >= target; }
};

class TeamChestsTest : public kit::WorldTest {
protected:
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
            if (!chest.Has("target")) continue;
            read.stars = chest.Integer("stars");
            read.target = chest.Integer("target");
            std::int64_t sum = 0;
            for (const Value& member : chest.List("members")) sum += Object(member).Integer("stars");
            EXPECT_LE(sum, read.stars) << "former members aren't listed";
            read.members = chest.List("members").size();
        }
        return chests;
    }
    static int Win(const TestClient& player, const Chest& chest, int stars, const std::string& messageId = {}) {
        const Value::Map post{{"id", chest.id}, {"team", chest.team}, {"stars", stars}};
        return player.Request("POST", "/v1.0/teams/chest", WriteJson(post), messageId).Status;
    }

    static int PostToTournament(const TestClient& player, int stars, const std::string& when) {
        return player.Post("/v1.0/startournament/score", fmt::format(R"({{"stars":{},"scoredAt":"{}"}})", stars, when));
    }

    kit::RealBackend services;
};

}  // namespace

// The player has three weeks off, and otherwise wins 60 to 140 % of the usual stars.
TEST_F(TeamChestsTest, OnePlayerAndSimulatedOnesFillTheirChestTogether) {
    constexpr int weeks = 24, usualStars = 70;
    Random dice(1);
    TestClient player;
    Found(player);
    Pass(1);
    for (int week = 0; week < weeks; ++week) {
        const bool isAway = week % 8 == 7;
        const int wanted = usualStars * dice.Range(60, 140) / 100;
        for (int day = 0, won = 0; day < 7; ++day, Pass(1)) {
            player.RenewToken();
            const int stars = isAway ? 0 : wanted * (day + 1) / 7 - won;
            won += stars;
            const Chest chest = Chests(player).back();
            if (stars == 0) continue;
            player.Post("/v1.0/startournament/end");
            PostToTournament(player, stars, chest.end);
            if (!chest.IsFull()) EXPECT_EQ(Win(player, chest, stars), 200);
        }
        player.RenewToken();
        const Chest last = Chests(player).front();
        EXPECT_EQ(last.IsFull(), !isAway)
            << "week " << week << ": " << last.stars << " of " << last.target << " stars, the player won " << wanted;
    }
}

// The server would be busy with the stars of the simulated members.
TEST_F(TeamChestsTest, StrangerCannotMakeATargetHuge) {
    TestClient stranger, mate;
    const TestClient other;
    const std::string team = Found(other);
    mate.Post("/v1.0/teams/" + Found(stranger) + "/join");
    for (int post = 0; post < 20; ++post) EXPECT_EQ(PostToTournament(stranger, 1000, "2026-03-01T12:00:00Z"), 200);
    Pass(7);
    stranger.RenewToken();
    EXPECT_LE(Chests(stranger).back().target, 450);
    Pass(8);
    mate.RenewToken();
    EXPECT_LE(Chests(mate).back().target, 50) << "the stranger has quit";
    stranger.RenewToken();
    EXPECT_EQ(stranger.Post("/v1.0/teams/" + team + "/join"), 200);
    EXPECT_LE(Chests(stranger).back().target, 50) << "only a visitor of this team";
}

TEST_F(TeamChestsTest, StarsCountOnceForTheTeamInWhichTheyWereWon) {
    TestClient player, mate, starless, stranger;
    EXPECT_EQ(Chests(player).back().target, 0) << "there is no chest without a team";
    EXPECT_EQ(Win(player, Chests(player).back(), 1), 409);
    const std::string team = Found(mate), next = Found(stranger);
    for (const TestClient& each : {player, starless}) each.Post("/v1.0/teams/" + team + "/join");
    const Chest chest = Chests(player).back();
    EXPECT_EQ(chest.end, "2026-03-02T08:00:00Z");
    EXPECT_EQ(Win(player, chest, 1), 200);
    player.Post("/v1.0/teams/" + next + "/join");
    for (int attempt = 0; attempt < 2; ++attempt)
        EXPECT_EQ(Win(player, chest, 2, "won before, but the connection had failed"), 200);
    EXPECT_EQ(Chests(mate).back().stars, 3);
    EXPECT_EQ(Chests(mate).back().members, 2u) << "only those who are still there";
    EXPECT_EQ(Chests(player).back().stars, 0);
    EXPECT_EQ(Win(stranger, chest, 1), 403);
    EXPECT_EQ(Win(mate, {.id = "2026-02-01", .team = team}, 1), 409);

    // The player signs in to an older account.
    const TestClient older;
    older.Post("/v1.0/teams/users/" + older.id + "/replace", R"({"idToken":")" + player.token + "\"}");
    player = older;

    // The last stars arrive after the end.
    for (const auto& [days, status] : {std::pair(1, 200), {7, 409}}) {
        Pass(days);
        for (TestClient* each : {&player, &mate, &starless, &stranger}) each->RenewToken();
        EXPECT_EQ(Win(mate, chest, 2), status);
        stranger.Post("/v1.0/teams/" + team + "/join");
        EXPECT_EQ(Win(stranger, chest, 1), status == 200 ? 403 : 409) << "the stranger wasn't in the team that week";
        for (const TestClient& each : {player, mate, starless, stranger}) {
            const bool isWaiting = status == 200 && each.id != stranger.id;
            EXPECT_EQ(std::ranges::any_of(Chests(each), &Chest::IsFull), isWaiting);
        }
    }
}
