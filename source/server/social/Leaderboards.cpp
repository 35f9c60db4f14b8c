/*
 * Stores the scores that players post and answers all leaderboard requests. Each route first lets
 * the simulation catch up, then reads the tables. More stars rank higher, and among equals the one
 * who has had them since an earlier time, and `Rank` must use the same order as `Rows`, or a
 * player's rank wouldn't fit the list next to it. `Rows` is also open to other classes, which
 * select players by a condition of their own.
 */
#include "server/social/Leaderboards.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/OneLine.h"
#include "server/framework/Time.h"
#include "server/social/Teams.h"

namespace server {

constexpr int leaderboardRows = 100;
constexpr std::int64_t mostTrophies = 10000;
constexpr const char* travellers = "";  // simulated players who are on the leaderboards of all countries

Leaderboards::Leaderboards(Database& database, Router& router, SimulatedPlayers& simulation) : database(database) {
    // Earlier builds had this index, and also stored the scores of guests without a name.
    if (database.Row("SELECT 1 AS one FROM sqlite_master WHERE name = 'nameless'")) {
        database.Run("DELETE FROM scores WHERE player IN (SELECT id FROM players WHERE name = '')");
        // The index also marks a database that still needs this cleanup, so it is dropped after
        // the deletion, and the next start skips both.
        database.Run("DROP INDEX nameless");
    }
    // Wraps each handler so that none can read the scores before the simulation has caught up. The
    // simulation is captured by reference and must live as long as the router uses the routes.
    const auto add = [&router, &simulation](const char* route, About about,
                                            std::function<Response(const Request&)> handler) {
        router.Add(route, std::move(about), [&simulation, handler = std::move(handler)](const Request& request) {
            simulation.CatchUp();
            return handler(request);
        });
    };
    add("POST /v2.0/leaderboard/score",
        {"Sets the player's score: the next level, and the total number of stars. Ignore players without a name."},
        [this, &simulation](const Request& request) { return Post(request, simulation); });
    add("GET /v1.0/leaderboard/global/players", {"Returns the players with the most stars, and the player's own rank."},
        [this, &simulation](const Request& request) -> Response {
            return Value::Map{
                {"rank", Rank(request.player, {})},
                {"scores", Rows(std::string("scores.") + SimulatedPlayers::isRanked, {}, leaderboardRows)},
                {"levels", simulation.Rules().levels}};
        });
    add("GET /v1.0/leaderboard/global/teams", {"Returns the teams with the most stars."},
        [this](const Request&) { return Teams(); });
    add("GET /v1.0/leaderboard/COUNTRY/players",
        {"Returns the players with the most stars in a country such as `de`, and the player's own rank there."},
        [this, &simulation](const Request& request) -> Response {
            const std::string country = boost::to_upper_copy(request.parts[0]);
            // Each half of the union sorts and limits its own country, so the outer query has to
            // sort at most 200 rows instead of all players. No row of the result can be missing,
            // because the best 100 of both together are among the best 100 of each.
            constexpr const char* best =
                "SELECT player FROM scores WHERE country = ? ORDER BY stars DESC, since LIMIT ?";
            // SQLite allows no `ORDER BY` or `LIMIT` in front of `UNION ALL`, hence the additional
            // `SELECT * FROM` around each half.
            const std::string both =
                fmt::format("scores.player IN (SELECT * FROM ({}) UNION ALL SELECT * FROM ({}))", best, best);
            // The values follow the order of the placeholders in `both`, and `Rows` appends its
            // own limit. The rank is the place that the player's stars would earn in this country,
            // even if their score belongs to another.
            return Value::Map{
                {"rank", Rank(request.player, {country, travellers})},
                {"scores", Rows(both, {country, leaderboardRows, travellers, leaderboardRows}, leaderboardRows)},
                {"levels", simulation.Rules().levels}};
        });
    add("GET /v1.0/leaderboard/teams/TEAM/members", {"Returns the members of a team, sorted by stars."},
        [this](const Request& request) { return Rows("team = ?", {request.parts[0]}, leaderboardRows); });
    add("GET /v1.0/leaderboard/teams/TEAM", {"Returns the total number of stars of a team.", {noTeam}},
        [&database](const Request& request) -> Response {
            // The total is kept in the team's own row, so no members need to be added up.
            const auto team = database.Row("SELECT name, won AS score FROM teams WHERE id = ?", {request.parts[0]});
            if (!team) throw RequestError(noTeam);
            return team->All();
        });
}

// Checks the score against the rules, fills in a missing name, and saves the score only if the
// player has a name after that. A guest's score is dropped without an error.
Response Leaderboards::Post(const Request& request, SimulatedPlayers& simulation) {
    const Fields& body = request.Json();
    // This is the next level to play, so it is one more than the number of levels after the last
    // one.
    const std::int64_t level = body.Integer("level", 1, simulation.Rules().levels + 1);
    // Each completed level gives up to 3 stars: a player at level 5 has completed 4 and can have
    // 12, and one at level 1 must have 0.
    const std::int64_t stars = body.Integer("stars", 0, 3 * level - 3);
    // Remains 0 without a matching entry. If several match, the last one counts.
    std::int64_t trophies = 0;
    if (body.Has("metadata"))
        for (const Value& entry : body.List("metadata"))
            if (const auto* pair = entry.As<Value::Map>(); pair && Fields(*pair).Text("key") == "league_trophies")
                trophies = ParseClamped(mostTrophies, Fields(*pair).Text("value"));
    // The repair of a damaged database may have lost the name. Don't refuse the score if the name isn't valid.
    if (const std::string name = OnOneLine(body.TextOr("name", "")); name.size() <= longestName)
        database.Run("UPDATE players SET name = ? WHERE id = ? AND name = ''", {name, request.player});
    // Strangers can register any number of guests, who would slow the leaderboards down.
    if (database.Row("SELECT 1 AS one FROM players WHERE id = ? AND name <> ''", {request.player}))
        simulation.SaveScore(request.player, {level, stars, Now(), trophies});
    return {};
}

// The rank is 1 plus the number of players who are better. If two have more stars and one has had
// the same number for longer, it is 4. Players who are equal in both share a rank.
std::int64_t Leaderboards::Rank(const std::string& player, const std::vector<std::string>& countries) const {
    const auto own = database.Row("SELECT stars, since FROM scores WHERE player = ?", {player});
    if (!own) return 0;
    const std::int64_t stars = own->Integer("stars"), since = own->Integer("since");
    std::int64_t rank = 1;
    // Each condition selects a range of an index, which the database can count quickly.
    const auto count = [this, &rank](const std::string& condition, const std::vector<Value>& values) {
        rank += database.Row("SELECT COUNT(*) AS better FROM scores WHERE " + condition, values)->Integer("better");
    };
    if (countries.empty()) {
        const std::string isRanked = SimulatedPlayers::isRanked;
        count(isRanked + " AND stars > ?", {stars});
        count(isRanked + " AND stars = ? AND since < ?", {stars, since});
    }
    // The ranks in several countries are added up as if they were one list. The ranges don't
    // overlap as long as no country is passed twice.
    for (const std::string& country : countries) {
        count("country = ? AND stars > ?", {country, stars});
        count("country = ? AND stars = ? AND since < ?", {country, stars, since});
    }
    return rank;
}

// `condition` becomes part of the SQL, so it must come from the code. Anything that a client sends
// belongs in `values`, in the order of the placeholders.
Value::List Leaderboards::Rows(const std::string& condition, std::vector<Value> values, int most) const {
    // The limit belongs to the last placeholder of the query, so it must be appended after the
    // caller's values. SQLite takes -1 as no limit.
    values.emplace_back(most);
    Value::List rows;
    // The outer joins keep players who aren't in a team.
    for (const Fields& row : database.Rows(
             "SELECT players.id AS uid, players.name, seasonPass, team AS teamId, teams.name AS teamName, level, "
             "stars, trophies AS metadata FROM scores JOIN players ON players.id = scores.player "
             "LEFT JOIN members USING(player) LEFT JOIN teams ON teams.id = team "
             "WHERE players.name <> '' AND " +
                 condition + " ORDER BY stars DESC, since, players.number LIMIT ?",
             values)) {
        Value::Map player = row.All();
        const std::int64_t trophies = row.Integer("metadata");
        // The query returns the trophies as a number under the name `metadata`. The game gets them
        // in the form in which it posts them, a list of keys and values, or an empty value if
        // there are none.
        Value metadata;
        if (trophies > 0)
            metadata = Value::List{Value::Map{{"key", "league_trophies"}, {"value", std::to_string(trophies)}}};
        player.Set("metadata", metadata);
        rows.push_back(player);
    }
    return rows;
}

Value::List Leaderboards::Teams() const {
    Value::List teams;
    for (const Fields& row :
         database.Rows("SELECT id AS tid, name, won AS score, metadata FROM teams ORDER BY won DESC, number LIMIT ?",
                       {leaderboardRows})) {
        Value::Map team = row.All();
        // The column contains JSON as text. It is parsed so that the reply contains the object
        // itself and not a quoted string.
        team.Set("metadata", ParseJson(row.Text("metadata")));
        teams.push_back(team);
    }
    return teams;
}

}  // namespace server
