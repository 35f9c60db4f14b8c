/*
 * Runs two weekly star contests, the league and the tournament, on the same code and in the same
 * tables, told apart by the contest's name. A player joins with the first post of stars, which
 * also puts them in a group whose simulated members are set to a similar pace. Standings are built
 * anew for each request: stored scores for real players, computed ones for the simulated players
 * who fill the group. An entry stays the player's current contest until the player ends it, even
 * after its week is over, and only then does a later one take its place.
 */
#include "server/social/Contest.h"

#include <algorithm>

#include "server/framework/Time.h"
#include "server/simulation/Rival.h"

namespace server {

// Real and simulated players together. `Standings` fills each group up to this size.
constexpr int groupSize = 50;
constexpr int mostRealPlayers = 25;  // simulated players fill the group
constexpr std::int64_t mostStarsPerPost = 1000;
constexpr std::int64_t longestPostDelay = minute;

// Simulated players play about as much as the real ones of their group did lately, so that everybody has a chance of a
// prize.
constexpr int contestsToCompare = 4;
constexpr std::int64_t starsOfNewPlayers = 10;  // in a week
// `Standings` multiplies by the group's value, so after some contests without any stars, a player
// would otherwise get rivals who all stay at 0.
constexpr std::int64_t fewestRivalStars = 3;

// Each reason is both listed with its route and thrown by the code behind it, so keep the two in
// step.
constexpr Reason isOver{409, "it is over"};
constexpr Reason stillRuns{409, "it still runs"};
constexpr Reason notJoined{404, "not joined"};

// Weeks begin at midnight in UTC-8: on Monday for the league, and on Thursday for the tournament.
constexpr std::int64_t leagueBegins = 4 * day + 8 * hour, tournamentBegins = 8 * hour;
// How many stars simulated players win, compared with the real ones. The league has prizes for 20 players, and the
// tournament for 10. With these values, players win a prize in about three of five weeks.
constexpr int leagueRivalPercent = 85, tournamentRivalPercent = 60;

// Rounds down to the latest weekly start. Times count from 1 January 1970, a Thursday, which is
// why 8 hours alone mean Thursday. For example, 10 days after that date with `weekBegins` at 8
// hours: 9 days and 16 hours contain one full week, so the result is 7 days and 8 hours.
static std::int64_t RunningSince(std::int64_t weekBegins) { return (Now() - weekBegins) / week * week + weekBegins; }
std::int64_t LeagueStart() { return RunningSince(leagueBegins); }

// The name is part of the stored keys and of the draw that picks the rivals. With another name,
// running contests would lose their entries.
Contest::Contest(std::string name, std::int64_t weekBegins, int rivalPercent, Database& database,
                 SimulatedPlayers& simulation)
    : name(std::move(name)),
      weekBegins(weekBegins),
      rivalPercent(rivalPercent),
      database(database),
      simulation(simulation) {
    // The key allows one entry per player, contest and week. Ended entries stay in the table,
    // because `StarsLately` needs their stars.
    database.Run(
        "CREATE TABLE IF NOT EXISTS contestants(contest TEXT, start INTEGER, "
        "player TEXT REFERENCES players(id) ON DELETE CASCADE, party INTEGER NOT NULL, stars INTEGER NOT NULL, "
        "since INTEGER NOT NULL, ended INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(player, contest, start))");
    database.Run("CREATE INDEX IF NOT EXISTS parties ON contestants(contest, start, party)");
    // How many stars the simulated players of a group win in the whole week, on average. Groups of earlier builds have
    // no row.
    database.Run(
        "CREATE TABLE IF NOT EXISTS rival_stars(contest TEXT, start INTEGER, party INTEGER, stars INTEGER NOT NULL, "
        "PRIMARY KEY(contest, start, party))");
}

// Returns the oldest contest that the player has joined and not ended: there can be several, because clocks are
// sometimes wrong. Contests that start in the future don't count yet.
std::optional<Fields> Contest::FindEntry(const std::string& player) const {
    return database.Row(
        "SELECT start, party FROM contestants WHERE player = ? AND contest = ? AND NOT ended AND start <= ? "
        "ORDER BY start LIMIT 1",
        {player, name, Now()});
}

// A joined contest comes before the running one, even if it finished weeks ago. So a player can't
// join the next one before `End` has closed the old one.
Contest::Window Contest::WindowOf(const std::string& player) const {
    const auto entry = FindEntry(player);
    const std::int64_t start = entry ? entry->Integer("start") : RunningSince(weekBegins);
    return {start, start + week, entry.has_value()};
}

// Returns none if the player hasn't joined. The league turns that into an error, and the
// tournament passes it on as null.
Value Contest::Standings(const std::string& player) const {
    const auto entry = FindEntry(player);
    if (!entry) return {};
    const std::int64_t start = entry->Integer("start"), party = entry->Integer("party");
    // Stops the simulated players at the end of the week, so that the result no longer changes
    // however late the player looks at it.
    const std::int64_t now = std::min(Now(), start + week);
    // Must come before the queries: the loop below expects a row in `players` for each simulated
    // number that it picks.
    simulation.CatchUp();

    std::vector<std::pair<std::int64_t, Value>> rows;  // the number of stars, and the row
    for (const Fields& row :
         database.Rows("SELECT id AS uid, name, seasonPass, stars FROM contestants JOIN players "
                       "ON id = player WHERE contest = ? AND start = ? AND party = ? ORDER BY since",
                       {name, start, party}))
        rows.emplace_back(row.Integer("stars"), row.All());
    const auto pace = database.Row("SELECT stars FROM rival_stars WHERE contest = ? AND start = ? AND party = ?",
                                   {name, start, party});
    // Without a stored value, the scaling below cancels out, and the rivals keep their own number
    // of stars.
    const std::int64_t rivalStars = pace ? pace->Integer("stars") : Rival::averageStars;
    // Depends only on the contest, week and group, so all members see the same rivals in each
    // request.
    const auto first = static_cast<int>(Draw(name, start, party, SimulatedPlayers::rivals));
    for (int turn = 0; static_cast<int>(rows.size()) < groupSize; ++turn) {
        // 7 and 600 have no common factor, so no number comes twice within a group. From 590, the
        // numbers are 590, 597, 4, 11 and so on. When another real player joins, the last of them
        // drops out and the others stay.
        const int number = (first + turn * 7) % SimulatedPlayers::rivals;
        const Rival rival(number);
        Value::Map row =
            database.Row("SELECT id AS uid, name, seasonPass FROM players WHERE rival = ?", {number})->All();
        // Multiply first, because the division drops the remainder: 40 stars in a group with a
        // value of 20 become 800 / 33 = 24.
        const std::int64_t stars = rival.StarsWithin(start, now) * rivalStars / Rival::averageStars;
        row.Set("stars", stars);
        rows.emplace_back(stars, row);
    }
    // Must be stable. Real players were read in order of `since`, so with equal stars the earlier
    // one stays ahead, and simulated players come after real ones.
    std::stable_sort(rows.begin(), rows.end(), [](const auto& one, const auto& two) { return one.first > two.first; });
    Value::List list;
    for (auto& [stars, row] : rows) list.push_back(std::move(row));
    return list;
}

void Contest::Post(const std::string& player, const Fields& body) {
    const std::int64_t stars = body.Integer("stars", 0, mostStarsPerPost);
    // Use the time at which the game says that the stars were won, but at most a minute ago. Otherwise players could
    // post stars long after the end.
    const std::int64_t now = Now(),
                       won = std::clamp(FromIso(body.Text("scoredAt", longestTime)), now - longestPostDelay, now);
    const Window window = WindowOf(player);
    // For example, a post that arrives half a minute after the end counts if its stars were won
    // before the end. After two minutes, `won` is at least one minute past the end whatever the
    // game says, so the post is refused.
    if (won >= window.end) throw RequestError(isOver);
    // Joins with 0 stars, and the update below adds the posted ones. An entry for the same week
    // can exist if it was ended too early. It is replaced, which clears `ended` and starts again
    // from 0.
    if (!window.joined)
        database.Run(
            "INSERT OR REPLACE INTO contestants(contest, start, player, party, stars, since) VALUES(?, ?, ?, ?, 0, ?)",
            {name, window.start, player, FindGroup(player, window.start), now});
    // A post without stars leaves `since` alone, or it would cost the player the place ahead of
    // others with equal stars.
    database.Run(
        "UPDATE contestants SET stars = stars + ?1, since = IIF(?1 > 0, ?2, since) "
        "WHERE contest = ?3 AND start = ?4 AND player = ?5",
        {stars, now, name, window.start, player});
}

void Contest::End(const std::string& player) {
    const Window window = WindowOf(player);
    if (!window.joined) return;  // already ended: the client didn't get the first reply
    if (window.end > Now()) throw RequestError(stillRuns);
    // Closes just this week's entry. If the player has joined several, the next oldest becomes the
    // current one.
    database.Run("UPDATE contestants SET ended = 1 WHERE contest = ? AND player = ? AND start = ?",
                 {name, player, window.start});
}

// Returns a group for the player but doesn't add them. The caller must insert the entry, since the
// next free number is derived from the entries.
std::int64_t Contest::FindGroup(const std::string& player, std::int64_t start) {
    // A new player has 10 stars, which gives 10 * 85 / 100 = 8 in the league and 6 in the
    // tournament.
    const std::int64_t stars = std::max(fewestRivalStars, StarsLately(player) * rivalPercent / 100);
    // Accepts groups from three quarters to four thirds of the value: for 8, from 6 to 10. Only
    // the newest of them is considered, and if it is full, a new group is opened.
    const auto similar = database.Row(
        "SELECT party FROM rival_stars WHERE contest = ?1 AND start = ?2 AND stars BETWEEN ?3 * 3 / 4 AND ?3 * 4 / 3 "
        "ORDER BY party DESC LIMIT 1",
        {name, start, stars});
    if (similar) {
        const std::int64_t party = similar->Integer("party");
        const auto members =
            database.Row("SELECT COUNT(*) AS joined FROM contestants WHERE contest = ? AND start = ? AND party = ?",
                         {name, start, party});
        if (members->Integer("joined") < mostRealPlayers) return party;
    }
    const std::int64_t next =
        database
            .Row("SELECT IFNULL(MAX(party), 0) + 1 AS next FROM contestants WHERE contest = ? AND start = ?",
                 {name, start})
            ->Integer("next");
    // The first player sets the pace of the group for the whole week. Entries vanish with their
    // players but these rows don't, so a number can be used again, and its old row must be
    // replaced.
    database.Run("INSERT OR REPLACE INTO rival_stars VALUES(?, ?, ?, ?)", {name, start, next, stars});
    return next;
}

// The average of the latest finished weeks that the player joined, with league and tournament
// taken together. Weeks without an entry don't count as 0. If there are none, the sum is null, and
// the value for new players applies.
std::int64_t Contest::StarsLately(const std::string& player) const {
    const auto lately = database.Row(
        "SELECT SUM(stars) / COUNT(*) AS average FROM (SELECT stars FROM contestants WHERE player = ? AND start <= ? "
        "ORDER BY start DESC LIMIT ?)",
        {player, Now() - week, contestsToCompare});
    return lately->Has("average") ? lately->Integer("average") : starsOfNewPlayers;
}

Contests::Contests(Database& database, Router& router, Teams& teams, SimulatedPlayers& simulation)
    : league("league", leagueBegins, leagueRivalPercent, database, simulation),
      tournament("tournament", tournamentBegins, tournamentRivalPercent, database, simulation) {
    teams.onAccountReplaced.push_back([&database](const std::string& player, const std::string& former) {
        // If both accounts have joined a contest, keep the better score.
        database.Run(
            "DELETE FROM contestants WHERE player = ? AND EXISTS(SELECT 1 FROM contestants AS other WHERE "
            "other.player = ? AND other.contest = contestants.contest AND other.start = contestants.start "
            "AND other.stars > contestants.stars)",
            {player, former});
        // Runs after the deletion, which has made room for the better scores. Where `player` still
        // has an entry for the same week, the key conflicts and the entry of `former` stays where
        // it is. A moved entry keeps its group.
        database.Run("UPDATE OR IGNORE contestants SET player = ? WHERE player = ?", {player, former});
    });
    // The handlers keep `this` or references to its two contests, so this object must stay in
    // place for as long as the router can call them.
    router.Add("GET /v1.0/champleague",
               {"Returns the player's current league. This is the oldest one that the player has joined and not ended, "
                "even if it finished long ago. Otherwise it is the one that is running. You decide when a league "
                "begins and ends: ours begins on Monday and lasts a week. `seed` selects the levels, so it must be the "
                "same for all players of a league. The game uses the `Date` header of your replies to find out when "
                "the league is over."},
               [this](const Request& request) -> Response {
                   const Contest::Window window = league.WindowOf(request.player);
                   return Value::Map{{"id", "league_" + ToIso(window.start).substr(0, 10)},
                                     {"start", ToIso(window.start)},
                                     {"end", ToIso(window.end)},
                                     {"seed", Draw("league levels", window.start, 0, INT64_MAX)}};
               });
    router.Add("GET /v1.0/champleague/scores",
               {"Returns the players in the player's group, sorted by stars.", {notJoined}},
               [this](const Request& request) -> Response {
                   const Value standings = league.Standings(request.player);
                   // Don't return an empty list: for any list, the game assumes that the player has joined.
                   if (standings.IsNone()) throw RequestError(notJoined);
                   return standings;
               });
    router.Add(
        "GET /v1.0/startournament",
        {"Returns the player's current star tournament, which is chosen like the league. If the player hasn't joined, "
         "`scores` must be null: for any list, even an empty one, the game assumes that the player has joined."},
        [this](const Request& request) -> Response {
            const Contest::Window window = tournament.WindowOf(request.player);
            return Value::Map{{"start", ToIso(window.start)},
                              {"end", ToIso(window.end)},
                              {"rewards", Value::List()},
                              {"scores", tournament.Standings(request.player)}};
        });
    // Both contests take posts in the same way and differ only in their paths. The handlers refer
    // to the contest itself, not to this local function.
    const auto addPosts = [&router](const std::string& score, const std::string& end, Contest& contest) {
        router.Add(
            score,
            {"Adds stars to the player's score. The first post joins the contest, even without stars. Stars that were "
             "won before the end still count for a minute: see `scoredAt`.",
             {isOver}},
            [&contest](const Request& request) -> Response {
                contest.Post(request.player, request.Json());
                return {};
            });
        router.Add(end,
                   {"The player has seen the result and moves on to the next contest. If a contest was ended too "
                    "early, because a clock was wrong, the player can join it again.",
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
