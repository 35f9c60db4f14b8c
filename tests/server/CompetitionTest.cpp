/*
 * Plays simulated players against a real backend and checks leaderboards, team scores and two
 * contests, the league and the tournament. The server tests post scores through TestClient and
 * read the boards back as JSON, which Object and List unpack. Contest tests run the same steps for
 * both entries of the contests table. Where a test moves the wall clock by days, it renews the
 * token before the player's next request, because tokens expire with that clock. The last tests
 * question the simulated rivals directly, without a server.
 */
#include <gmock/gmock.h>

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "server/framework/Fields.h"
#include "server/framework/Time.h"
#include "server/simulation/Rival.h"
#include "server/simulation/SimulatedPlayers.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::TestClient;
using server::Fields;

namespace {

// A value that isn't a map becomes empty fields, and List does the same for lists, so an
// unexpected answer dereferences no null pointer here.
Fields Object(const Value& value) { return Fields(value.As<Value::Map>() ? *value.As<Value::Map>() : Value::Map()); }
Value::List List(const Value& value) { return value.As<Value::List>() ? *value.As<Value::List>() : Value::List(); }

class CompetitionTest : public kit::WorldTest {
protected:
    // Read from the game's own configuration, so the limits below follow when levels are added. A
    // player who has finished them all is at levels + 1.
    const int levels = static_cast<int>(
        Object(ParseJson(Content::Read("configs/MISCELLANEOUS_CONFIG.json").value())).Integer("MaxLevels"));

    // Checks the rows like the game does, and that they are sorted by stars.
    void ExpectBoard(const Value::List& rows) const {
        // Starts at the maximum so that the first row passes. Equal neighbours are allowed, since
        // rows may tie.
        std::int64_t above = INT64_MAX;
        for (const Value& row : rows) {
            const std::int64_t level = Object(row).Integer("level"), stars = Object(row).Integer("stars");
            EXPECT_LE(level, levels + 1);
            // Up to three stars for each level before the current one: level 1 allows 0, level 2
            // allows 3, and levels + 1 allows 3 * levels.
            EXPECT_LE(stars, 3 * level - 3);
            EXPECT_LE(stars, above);
            EXPECT_FALSE(Object(row).Text("name").empty());
            above = stars;
        }
    }
    // The name goes into the JSON unescaped, so pass no quotes or backslashes. Scores must keep to
    // the limit in ExpectBoard, as anything but status 200 fails the test.
    static void PostScore(const TestClient& player, int level, int stars, const std::string& name = "Ann") {
        player.Post("/v1.0/player", R"({"countryCode":"","name":")" + name + "\"}");
        const Value::Map score{
            {"name", name}, {"teamId", ""}, {"level", level}, {"stars", stars}, {"metadata", nullptr}};
        EXPECT_EQ(player.Post("/v2.0/leaderboard/score", WriteJson(score)), 200);
    }
    static std::string Stars(int stars, const std::string& when) {
        return R"({"level":3,"name":"Ann","stars":)" + std::to_string(stars) + R"(,"scoredAt":")" + when + R"("})";
    }
    static std::int64_t OwnStars(const Value::List& group, const TestClient& player) {
        for (const Value& row : group)
            if (Object(row).Text("uid") == player.id) return Object(row).Integer("stars");
        // Zero is a valid score for somebody who has joined, so a missing player needs a value of
        // its own.
        return -1;
    }
    kit::RealBackend services;
};

// Hides the one difference in how the two contests are read. With an empty scores path, the rows
// come inside the details; otherwise they have a request of their own. EverybodyHasAChanceOfAPrize
// also tells the tournament from the league by this empty path.
struct ContestPaths {
    std::string details, scores, post, end;

    Value::List Standings(const TestClient& player) const {
        return scores.empty() ? List(*Object(player.Get(details)).All().Find("scores")) : List(player.Get(scores));
    }
};
const ContestPaths contests[] = {
    {"/v1.0/champleague", "/v1.0/champleague/scores?hash=", "/v1.0/champleague/scores", "/v1.0/champleague/end"},
    {"/v1.0/startournament", "", "/v1.0/startournament/score", "/v1.0/startournament/end"}};

}  // namespace

TEST_F(CompetitionTest, LeaderboardsAreFullAndReturnThePlayersRank) {
    const TestClient player, nameless;
    player.Post("/v1.0/player", R"({"name":"Ann","countryCode":"DE"})");
    // Rank 0 means that the player has no score yet; real ranks start at 1.
    EXPECT_EQ(Object(player.Get("/v1.0/leaderboard/global/players")).Integer("rank"), 0);
    PostScore(player, 2, 3);
    // The list must be full for any country, even for a code like "zz". With only 3 stars the
    // player is ranked behind the 100 rows shown.
    for (const char* path : {"global", "de", "zz"}) {
        const Fields board = Object(player.Get(std::string("/v1.0/leaderboard/") + path + "/players"));
        EXPECT_EQ(board.List("scores").size(), 100u) << path;
        EXPECT_GT(board.Integer("rank"), 100) << path;
        ExpectBoard(board.List("scores"));
    }
    // The nameless player has one star more than Ann. If the rank counted somebody whom the list
    // leaves out, it would point at the wrong row.
    PostScore(nameless, levels + 1, 3 * levels, "");
    PostScore(player, levels + 1, 3 * levels - 1);
    const Fields best = Object(player.Get("/v1.0/leaderboard/global/players"));
    // Ranks start at 1 and rows at 0. Here at() throws if the rank is 0 or lies beyond the list.
    EXPECT_EQ(Object(best.List("scores").at(static_cast<std::size_t>(best.Integer("rank") - 1))).Text("uid"),
              player.id);
    EXPECT_EQ(List(player.Get("/v1.0/leaderboard/global/teams")).size(), 62u);
}

TEST_F(CompetitionTest, LeaderboardsStayWithinReachForYears) {
    TestClient player;
    player.Post("/v1.0/player", R"({"name":"Ann"})");
    // Two of three possible stars per level, posted once. The rivals' progress over the next 720
    // days must not push this score out of the first 100.
    PostScore(player, levels + 1, 2 * levels);
    for (int month = 0; month < 24; ++month) {
        Clock::MoveWallClock(std::chrono::days(30));
        player.RenewToken();
        EXPECT_LE(Object(player.Get("/v1.0/leaderboard/global/players")).Integer("rank"), 100) << "month " << month;
    }
}

TEST_F(CompetitionTest, GuestsWithoutANamePushNobodyOffALeaderboard) {
    for (int guest = 0; guest < 100; ++guest) {
        const TestClient nameless;
        nameless.Post("/v1.0/player", R"({"name":"","countryCode":"DE"})");
        // Each guest has the highest possible score. If the server cut the list to 100 rows first
        // and dropped the nameless ones afterwards, it would come back short.
        PostScore(nameless, levels + 1, 3 * levels, "");
    }
    EXPECT_EQ(Object(TestClient().Get("/v1.0/leaderboard/de/players")).List("scores").size(), 100u);
}

TEST_F(CompetitionTest, TeamScoreIsTheSumOfItsMembers) {
    const TestClient owner, friendly, heir;
    // Posted before the team exists, so these 5 stars must count from the moment of joining.
    PostScore(friendly, 3, 5);
    const std::string team =
        Object(ParseJson(owner.Request("POST", "/v1.0/teams", R"({"name":"Alpha","public":true})").Content)).Text("id");
    const auto join = "/v1.0/teams/" + team + "/join";
    // Each total builds on the steps before it, so their order matters. The owner's 3 stars and
    // the friend's 5 make 8, then 3 + 9 make 12. The heir's score adds nothing from outside the
    // team. After the replacement, the heir counts with 1 star in place of the friend's 9, which
    // leaves 4. The friend's new score makes 3 + 1 + 9 = 13, deleting the friend's account gives 4
    // again, and when the heir leaves, the owner's 3 remain.
    const std::pair<std::function<void()>, int> steps[] = {
        {[&] { PostScore(owner, 2, 3); }, 3},
        {[&] { friendly.Post(join); }, 8},
        {[&] { PostScore(friendly, 4, 9); }, 12},
        {[&] { PostScore(heir, 2, 1); }, 12},
        {[&] { heir.Post("/v1.0/teams/users/" + heir.id + "/replace", R"({"idToken":")" + friendly.token + "\"}"); },
         4},
        {[&] { friendly.Post(join); }, 4},  // somebody else has this score now
        {[&] { PostScore(friendly, 4, 9); }, 13},
        {[&] { friendly.Post("/v1.0/gdpr/delete", R"({"aaid":""})"); }, 4},
        {[&] { heir.Request("DELETE", "/v1.0/teams/users/" + heir.id + "/teams/" + team); }, 3}};
    for (const auto& [step, stars] : steps) {
        step();
        EXPECT_EQ(Object(owner.Get("/v1.0/leaderboard/teams/" + team)).Integer("score"), stars);
    }
    const Value::List teams = List(owner.Get("/v1.0/leaderboard/global/teams"));
    // With 3 stars left, the new team must be the last one in the list.
    EXPECT_EQ(Object(teams.back()).Text("tid"), team);
}

TEST_F(CompetitionTest, FriendsAppearOnTheirLeaderboard) {
    const TestClient player, friendly, claimant;
    PostScore(player, 2, 3);
    PostScore(friendly, levels + 1, 3 * levels);
    constexpr const char* bob = R"({"id":"bob ","provider":1})";  // many keyboards add a space
    // Knowing an id isn't enough to link it. The same request succeeds below, once the friend has
    // connected with a token for it.
    EXPECT_EQ(claimant.Post("/v1.0/friends/social/link", bob), 403) << "this player isn't signed in there";
    friendly.Post("/v1.0/auth/facebook/connect", R"({"token":"facebook:bob "})");
    EXPECT_EQ(friendly.Post("/v1.0/friends/social/link", bob), 200);
    // Asks for "bob" without the space, so the server has to match both spellings. No client here
    // has linked "cleo", but this friend needs a row too.
    player.Post("/v1.0/friends/social/befriend", R"({"ids":["bob","cleo"],"provider":1})");
    std::vector<std::string> ids;
    for (const Value& row : List(player.Get("/v1.0/leaderboard/friends")))
        ids.push_back(Object(row).TextOr("fbId", "the player"));
    EXPECT_THAT(ids, testing::UnorderedElementsAre("bob", "cleo", "the player"));
    // The raw text is searched, so the id would be found in any field. The friend's top score
    // makes sure that there is a row which could reveal it.
    const std::string board = player.Request("GET", "/v1.0/leaderboard/global/players").Content;
    EXPECT_THAT(board, testing::HasSubstr(friendly.id));
    EXPECT_THAT(board, testing::Not(testing::HasSubstr("bob"))) << "strangers could sign in with this id";

    // A thousand ids, of which only "bob" is linked to an account here. The list has to be limited
    // without losing him.
    Value::List invented{"bob"};
    while (invented.size() < 1000) invented.push_back("another " + std::to_string(invented.size()));
    player.Post("/v1.0/friends/social/befriend", WriteJson(Value::Map{{"ids", invented}, {"provider", 1}}));
    const std::string friends = player.Request("GET", "/v1.0/leaderboard/friends").Content;
    EXPECT_LE(ParseJson(friends).As<Value::List>()->size(), 60u);
    EXPECT_THAT(friends, testing::HasSubstr("bob"));
}

TEST_F(CompetitionTest, ContestIsJoinedByAPostAndStaysUntilItIsEnded) {
    for (const ContestPaths& contest : contests) {
        TestClient player;
        const auto standings = [&] { return contest.Standings(player); };
        // Kept to recognise this contest later. Both ends are ISO texts, so comparing them as
        // strings also compares the times.
        const std::string end = Object(player.Get(contest.details)).Text("end");
        EXPECT_TRUE(standings().empty());
        EXPECT_EQ(player.Post(contest.post, Stars(-1, "2026-03-01T12:00:00Z")), 400);
        EXPECT_EQ(player.Post(contest.post, Stars(3, "yesterday")), 400);
        EXPECT_EQ(player.Post(contest.post, Stars(3, "2026-03-01T11:59:55Z")), 200);
        // Posts add up: 3 + 2 gives the 5 stars expected below. The two refused posts before must
        // neither count nor join the contest.
        EXPECT_EQ(player.Post(contest.post, Stars(2, "2026-03-01T11:59:55Z")), 200);
        // A running contest can't be ended by the player.
        EXPECT_EQ(player.Post(contest.end), 409);
        const Value::List group = standings();
        EXPECT_EQ(group.size(), 50u);
        EXPECT_EQ(OwnStars(group, player), 5);
        const TestClient other;
        other.Post(contest.post, Stars(1, "2026-03-01T11:59:55Z"));
        EXPECT_EQ(OwnStars(standings(), other), 1) << "new players share a group";
        EXPECT_EQ(WriteJson(contest.Standings(other)), WriteJson(standings()));
        // The other player reaches 1 + 5 = 6 stars now, and the first one 5 + 1 = 6 a second
        // later. Without that second, the order of the tie would prove nothing.
        other.Post(contest.post, Stars(5, "2026-03-01T11:59:55Z"));
        Clock::MoveWallClock(std::chrono::seconds(1));
        player.Post(contest.post, Stars(1, "2026-03-01T11:59:55Z"));
        const std::string tied = WriteJson(standings());
        // Rows are written in order of rank, so the id found earlier in the text ranks higher.
        EXPECT_LT(tied.find(other.id), tied.find(player.id)) << "the faster player ranks higher";

        // The last stars arrive when the contest is already over.
        const std::int64_t over = server::FromIso(end);
        // Thirty seconds after the end. Negating the same duration later brings the clock back
        // exactly.
        const std::chrono::seconds untilThen(over + 30 - server::Now());
        Clock::MoveWallClock(untilThen);
        player.RenewToken();
        // The time of scoring decides, not the time of arrival. The last second before the end
        // counts, while the end itself is already outside.
        EXPECT_EQ(player.Post(contest.post, Stars(1, server::ToIso(over - 1))), 200);
        EXPECT_EQ(player.Post(contest.post, Stars(1, server::ToIso(over))), 409);
        // The 6 stars from before and the one that arrived late.
        EXPECT_EQ(OwnStars(standings(), player), 7);
        Clock::MoveWallClock(-untilThen);

        // Each call moves the clock another week, so the two calls below compare the whole group
        // one and two weeks on.
        const auto allStarsAWeekLater = [&] {
            Clock::MoveWallClock(std::chrono::hours(24 * 7));
            player.RenewToken();
            std::int64_t stars = 0;
            for (const Value& row : standings()) stars += Object(row).Integer("stars");
            return stars;
        };
        const std::int64_t result = allStarsAWeekLater();
        EXPECT_EQ(allStarsAWeekLater(), result) << "nobody collects stars after the end";
        // Two weeks later the player still sees the old contest, as only the post to its end path
        // makes room for the next one.
        EXPECT_EQ(Object(player.Get(contest.details)).Text("end"), end);
        // The stars were scored in time, but two weeks is too late to deliver them; thirty seconds
        // was not.
        EXPECT_EQ(player.Post(contest.post, Stars(3, "2026-03-01T11:59:55Z")), 409);
        EXPECT_EQ(player.Post(contest.end), 200);
        // Ending twice must succeed, so the game can repeat the request if an answer gets lost.
        EXPECT_EQ(player.Post(contest.end), 200);
        EXPECT_GT(Object(player.Get(contest.details)).Text("end"), end);
        // Takes back the two weeks, so the next contest in the table starts from nearly the same
        // time.
        Clock::MoveWallClock(std::chrono::hours(-24 * 14));
    }
}

// Casual players win something every month, and eager ones don't always win.
TEST_F(CompetitionTest, EverybodyHasAChanceOfAPrize) {
    constexpr int months = 6, weeksPerMonth = 4;
    constexpr std::size_t tournamentPrizes = 10, leaguePrizes = 20;
    // A fixed seed makes the players' weeks the same in every run.
    Random dice(1);
    struct Player {
        int levelsPerDay;
        TestClient client = {};
        int prizes = 0, prizesThisMonth = 0, monthsWithout = 0;
    };
    std::vector<Player> players;
    for (const int levelsPerDay : {1, 2, 4, 8, 20}) players.push_back({levelsPerDay});
    Clock::MoveWallClock(std::chrono::days(4));  // a Thursday: the tournament has just begun, and the league on Monday
    for (int week = 0; week < months * weeksPerMonth; ++week) {
        for (Player& player : players) {
            player.client.RenewToken();
            // Multiplies before dividing, because 60 / 100 would be 0 in integers. At one level a
            // day and 60 percent, 7 * 1 * 60 / 100 gives 4 games.
            const int games = 7 * player.levelsPerDay * dice.Range(60, 141) / 100;  // more in some weeks than in others
            int stars = 0;
            for (int game = 0; game < games; ++game) stars += dice.Range(0, 4);
            for (const ContestPaths& contest : contests)
                EXPECT_EQ(player.client.Post(contest.post, Stars(stars, "2026-03-01T11:59:55Z")), 200);
        }
        Clock::MoveWallClock(std::chrono::days(7));
        for (Player& player : players) {
            player.client.RenewToken();
            for (const ContestPaths& contest : contests) {
                const Value::List standings = contest.Standings(player.client);
                const auto isPlayer = [&player](const Value& row) {
                    return Object(row).Text("uid") == player.client.id;
                };
                // Counts from 0, so a rank below 10 means the first ten places. A player missing
                // from the standings gets their size as rank.
                const auto rank =
                    static_cast<std::size_t>(std::ranges::find_if(standings, isPlayer) - standings.begin());
                player.prizesThisMonth += rank < (contest.scores.empty() ? tournamentPrizes : leaguePrizes);
                // Without this, next week's post would meet the finished contest and be refused.
                EXPECT_EQ(player.client.Post(contest.end), 200);
            }
            // Months are closed after weeks 3, 7, 11 and so on; the exchange also resets the count
            // for the next month.
            if (week % weeksPerMonth != weeksPerMonth - 1) continue;
            player.monthsWithout += player.prizesThisMonth == 0;
            player.prizes += std::exchange(player.prizesThisMonth, 0);
        }
    }
    for (const Player& player : players) {
        SCOPED_TRACE(fmt::format("{} levels a day: {} prizes", player.levelsPerDay, player.prizes));
        EXPECT_EQ(player.monthsWithout, 0);
        // There are 6 * 4 * 2 = 48 contests. Nine tenths of them are 43 in integers, so even the
        // most eager player may win 42 at most.
        EXPECT_LT(player.prizes, months * weeksPerMonth * 2 * 9 / 10);
    }
}

TEST_F(CompetitionTest, ContestContinuesWithThePlayersNewAccount) {
    for (const ContestPaths& contest : contests) {
        const TestClient before, after, other;
        const auto replace = [](const TestClient& player, const TestClient& former) {
            player.Post("/v1.0/teams/users/" + player.id + "/replace", R"({"idToken":")" + former.token + "\"}");
        };
        before.Post(contest.post, Stars(5, "2026-03-01T11:59:55Z"));
        // The new account has already joined with 0 stars, so the replacement has to merge two
        // entries.
        after.Post(contest.post, Stars(0, "2026-03-01T11:59:55Z"));
        replace(after, before);
        EXPECT_EQ(OwnStars(contest.Standings(after), after), 5);
        other.Post(contest.post, Stars(2, "2026-03-01T11:59:55Z"));
        replace(after, other);
        // Neither the later 2 stars nor the sum of 7 may replace the 5.
        EXPECT_EQ(OwnStars(contest.Standings(after), after), 5) << "the better score counts";
    }
}

// The player joins some contests and ends one while the clock is wrong.
TEST_F(CompetitionTest, WrongClockBlocksNoContest) {
    for (const ContestPaths& contest : contests) {
        TestClient player;
        const std::string end = Object(player.Get(contest.details)).Text("end");
        // Moves the clock relative to its current position, so each step ahead needs a matching
        // step back.
        const auto set = [&player](int days) {
            Clock::MoveWallClock(std::chrono::days(days));
            player.RenewToken();
        };
        const auto post = [&](int stars) { return player.Post(contest.post, Stars(stars, "2026-03-01T11:59:55Z")); };
        set(400);
        EXPECT_EQ(post(7), 200);
        set(-400);
        // The contest joined 400 days ahead must not hide the current one, and its 7 stars must
        // not count there.
        EXPECT_EQ(Object(player.Get(contest.details)).Text("end"), end);
        EXPECT_EQ(post(3), 200);
        EXPECT_EQ(OwnStars(contest.Standings(player), player), 3);
        set(-400);
        EXPECT_EQ(post(1), 200);
        set(400);
        // The post from 400 days earlier left a contest that is long over. It is shown until it is
        // ended, and then the current one returns with its 3 stars.
        EXPECT_LT(Object(player.Get(contest.details)).Text("end"), end) << "the oldest is ended first";
        EXPECT_EQ(player.Post(contest.end), 200);
        EXPECT_EQ(OwnStars(contest.Standings(player), player), 3);

        set(7);
        EXPECT_EQ(player.Post(contest.end), 200);
        set(-7);
        EXPECT_EQ(Object(player.Get(contest.details)).Text("end"), end);
        EXPECT_EQ(post(2), 200);
        // The contest has the same end as before, but the player ended it and joins anew: 2 stars,
        // not 3 + 2.
        EXPECT_EQ(OwnStars(contest.Standings(player), player), 2) << "the other contests are finished";
        EXPECT_EQ(player.Post(contest.end), 409) << "the contest is still running";
    }
}

TEST(RivalTest, NamesAreUnique) {
    std::set<std::string> names;
    // The set refuses a name it already holds, and the message then gives the number of the rival
    // who repeats it.
    for (int number = 0; number < 1271; ++number)
        EXPECT_TRUE(names.insert(server::Rival(number).Name()).second) << number;
}

TEST(RivalTest, AdvancesButNeverBeyondTheLastLevel) {
    constexpr int levels = 80;
    const std::int64_t start = 1772366400;  // 2026-03-01
    int rises = 0;
    for (int number = 0; number < 50; ++number) {
        const server::Rival rival(number);
        int level = 0, contest = 0;
        // Steps of 7 hours don't divide a day, so the samples fall on changing times of day.
        for (std::int64_t now = start; now < start + 60 * 86400; now += 7 * 3600) {
            EXPECT_LE(rival.LastPlayed(now), now);
            EXPECT_LE(rival.StarsAt(rival.Level(now, levels)), 3 * rival.Level(now, levels) - 3);
            EXPECT_LE(rival.Level(now, levels), levels + 1);
            // Stars within a contest may only grow as time passes, or a rival would fall back in
            // the standings.
            EXPECT_GE(rival.StarsWithin(start, now), contest);
            contest = rival.StarsWithin(start, now);
            // The level before the first sample is 0, so each rival's first one may count as a
            // rise. That explains at most 50; a total above 200 needs real progress.
            rises += rival.Level(now, levels) > level;
            level = rival.Level(now, levels);
        }
        EXPECT_GT(contest, 0);
    }
    EXPECT_GT(rises, 200);
}
