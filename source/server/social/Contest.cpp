#include "server/social/Contest.h"

#include <algorithm>

#include "server/framework/Time.h"
#include "server/simulation/Rival.h"

namespace server {

constexpr int groupSize = 50;
constexpr int mostRealPlayers = 25;  // the others are simulated
constexpr std::int64_t mostStarsInAPost = 1000;
constexpr std::int64_t postsTake = minute;

constexpr Reason isOver{409, "it is over"};
constexpr Reason stillRuns{409, "it still runs"};
constexpr Reason notJoined{404, "not joined"};

// At midnight on the Pacific clock: the league on Mondays, the tournament on Thursdays.
constexpr std::int64_t leagueBegins = 4 * day + 8 * hour, tournamentBegins = 8 * hour;

Contest::Contest(std::string name, std::int64_t weekBegins, Database& database, SimulatedPlayers& world)
    : name(std::move(name)), weekBegins(weekBegins), database(database), world(world) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS contestants(contest TEXT, start INTEGER, "
        "player TEXT REFERENCES players(id) ON DELETE CASCADE, party INTEGER NOT NULL, stars INTEGER NOT NULL, "
        "since INTEGER NOT NULL, ended INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(player, contest, start))");
    database.Run("CREATE INDEX IF NOT EXISTS parties ON contestants(contest, start, party)");
}

// Clocks are wrong for a while, and seats are taken under them: each waits for its week, and who owes several ends ends
// the oldest first.
std::optional<Fields> Contest::Seat(const std::string& player) const {
    return database.Row(
        "SELECT start, party FROM contestants WHERE player = ? AND contest = ? AND NOT ended AND start <= ? "
        "ORDER BY start LIMIT 1",
        {player, name, Now()});
}

Contest::Window Contest::WindowOf(const std::string& player) const {
    const auto seat = Seat(player);
    const std::int64_t running = (Now() - weekBegins) / week * week + weekBegins;
    const std::int64_t start = seat ? seat->Integer("start") : running;
    return {start, start + week, seat.has_value()};
}

Value Contest::Standings(const std::string& player) const {
    const auto seat = Seat(player);
    if (!seat) return {};
    const std::int64_t start = seat->Integer("start"), party = seat->Integer("party");
    const std::int64_t now = std::min(Now(), start + week);
    world.CatchUp();

    std::vector<std::pair<std::int64_t, Value>> rows;  // by stars
    for (const Fields& row :
         database.Rows("SELECT id AS uid, name, seasonPass, stars FROM contestants JOIN players "
                       "ON id = player WHERE contest = ? AND start = ? AND party = ? ORDER BY since",
                       {name, start, party}))
        rows.emplace_back(row.Integer("stars"), row.All());
    const auto first = static_cast<int>(Draw(name, start, party, SimulatedPlayers::rivals));
    for (int turn = 0; static_cast<int>(rows.size()) < groupSize; ++turn) {
        const int number = (first + turn * 7) % SimulatedPlayers::rivals;
        const Rival rival(number);
        Value::Map row =
            database.Row("SELECT id AS uid, name, seasonPass FROM players WHERE rival = ?", {number})->All();
        const int stars = rival.StarsWithin(start, now);
        row.Set("stars", stars);
        rows.emplace_back(stars, row);
    }
    std::stable_sort(rows.begin(), rows.end(), [](const auto& one, const auto& two) { return one.first > two.first; });
    Value::List list;
    for (auto& [stars, row] : rows) list.push_back(std::move(row));
    return list;
}

void Contest::Post(const std::string& player, const Fields& body) {
    const std::int64_t stars = body.Integer("stars", 0, mostStarsInAPost);
    // The game says when they were won, but nobody can turn back the clock.
    const std::int64_t now = Now(), won = std::clamp(FromIso(body.Text("scoredAt")), now - postsTake, now);
    const Window window = WindowOf(player);
    if (won >= window.end) throw RequestError(isOver);
    if (!window.joined)
        database.Run(
            "INSERT OR REPLACE INTO contestants(contest, start, player, party, stars, since) VALUES(?, ?, ?, ?, 0, ?)",
            {name, window.start, player, FreeGroup(window.start), now});
    database.Run(
        "UPDATE contestants SET stars = stars + ?1, since = IIF(?1 > 0, ?2, since) "
        "WHERE contest = ?3 AND start = ?4 AND player = ?5",
        {stars, now, name, window.start, player});
}

void Contest::End(const std::string& player) {
    const Window window = WindowOf(player);
    if (!window.joined) return;  // an earlier answer was lost on its way
    if (window.end > Now()) throw RequestError(stillRuns);
    database.Run("UPDATE contestants SET ended = 1 WHERE contest = ? AND player = ? AND start = ?",
                 {name, player, window.start});
}

std::int64_t Contest::FreeGroup(std::int64_t start) const {
    return database.Row("SELECT COUNT(*) AS joined FROM contestants WHERE contest = ? AND start = ?", {name, start})
               ->Integer("joined") /
           mostRealPlayers;
}

Contests::Contests(Database& database, Router& router, SimulatedPlayers& world)
    : league("league", leagueBegins, database, world), tournament("tournament", tournamentBegins, database, world) {
    router.Add("GET /v1.0/champleague",
               {"The league that concerns the player: the oldest that they have joined and not ended, however late "
                "that is, else this week's. `seed` decides which levels it plays, the same for all its players. The "
                "game counts its end by the `Date` of your answers."},
               [this](const Request& request) -> Response {
                   const Contest::Window window = league.WindowOf(request.player);
                   return Value::Map{{"id", "league_" + ToIso(window.start).substr(0, 10)},
                                     {"start", ToIso(window.start)},
                                     {"end", ToIso(window.end)},
                                     {"seed", Draw("league levels", window.start, 0, INT64_MAX)}};
               });
    router.Add("GET /v1.0/champleague/scores", {"The players of the same group, the best first.", {notJoined}},
               [this](const Request& request) -> Response {
                   const Value standings = league.Standings(request.player);
                   // Any list, even an empty one, would tell the game that the player takes part.
                   if (standings.IsNone()) throw RequestError(notJoined);
                   return standings;
               });
    router.Add("GET /v1.0/startournament",
               {"The star tournament that concerns the player, as with the league. `scores` is null for who hasn't "
                "joined: any list, even an empty one, says that the player takes part."},
               [this](const Request& request) -> Response {
                   const Contest::Window window = tournament.WindowOf(request.player);
                   return Value::Map{{"start", ToIso(window.start)},
                                     {"end", ToIso(window.end)},
                                     {"rewards", Value::List()},
                                     {"scores", tournament.Standings(request.player)}};
               });
    const auto addPosts = [&router](const std::string& score, const std::string& end, Contest& contest) {
        router.Add(
            score,
            {"Adds stars to those that the player has there. The first post joins, also with no stars.", {isOver}},
            [&contest](const Request& request) -> Response {
                contest.Post(request.player, request.Json());
                return {};
            });
        router.Add(end,
                   {"The player has seen how it ended, and goes on to the next one. One that was ended before its "
                    "time, under a wrong clock, can be joined again.",
                    {stillRuns}},
                   [&contest](const Request& request) -> Response {
                       contest.End(request.player);
                       return {};
                   });
    };
    addPosts("POST /v1.0/champleague/scores", "POST /v1.0/champleague/end", league);
    addPosts("POST /v1.0/startournament/score", "POST /v1.0/startournament/end", tournament);
}

}  // namespace server
