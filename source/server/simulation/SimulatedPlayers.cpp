#include "server/simulation/SimulatedPlayers.h"

#include <algorithm>
#include <array>
#include <fmt/core.h>

#include "engine/core/Json.h"
#include "server/framework/Time.h"
#include "server/framework/Tokens.h"
#include "server/simulation/Rival.h"

namespace server {

constexpr int teams = 56;
constexpr int badges = 19;
constexpr int mostFounders = 12;
constexpr std::int64_t mostLevelsPerSession = 6;

constexpr std::array kinds = {"Merry", "Sunny", "Sleepy", "Wild", "Golden", "Tiny", "Brave", "Lucky"};
constexpr std::array crowds = {"Gardeners", "Plums", "Hedgehogs", "Bees", "Berries", "Robins", "Pumpkins"};
constexpr std::array mottos = {"Everybody helps everybody.", "New here? Come in!", "We send lives every day.",
                               "Slow and steady.",           "For the fun of it.", "Aiming for the top."};

GameRules GameRules::Read(const GameData& data) {
    const Fields general(data.Document("MISCELLANEOUS_CONFIG")), pass(data.Document("CORVANE_PASS_CONFIG"));
    const Fields teamRules = general.Map("ClanConfigsData");
    return {.levels = static_cast<int>(general.Integer("MaxLevels")),
            .helpsPerHour = static_cast<int>(teamRules.Integer("MaxHelpPerHr")),
            .secondsBetweenRequests = teamRules.Integer("AskLivesWaitTime"),
            .passDays = static_cast<int>(pass.Integer("Duration"))};
}

SimulatedPlayers::SimulatedPlayers(Database& database, const GameData& data) : database(database), data(data) {
    // The country decides on which leaderboard a player is. It is '' for simulated players on all of them, and null for
    // players without a country.
    database.Run(
        "CREATE TABLE IF NOT EXISTS scores(player TEXT PRIMARY KEY REFERENCES players(id) ON DELETE CASCADE, "
        "level INTEGER NOT NULL, stars INTEGER NOT NULL, since INTEGER NOT NULL, trophies INTEGER NOT NULL DEFAULT 0, "
        "country TEXT)");
    const std::string takeCountry =
        " BEGIN UPDATE scores SET country = (SELECT IIF(country = '' AND rival IS NULL, NULL, upper(country)) "
        "FROM players WHERE id = player) WHERE player = ";
    database.Run("CREATE TRIGGER IF NOT EXISTS first_score AFTER INSERT ON scores" + takeCountry + "new.player; END");
    database.Run("CREATE TRIGGER IF NOT EXISTS moved AFTER UPDATE OF country ON players" + takeCountry + "new.id; END");
    database.Run("CREATE INDEX IF NOT EXISTS country_ranks ON scores(country, stars DESC, since)");
    database.Run("CREATE TABLE IF NOT EXISTS caught_up(moment INTEGER NOT NULL)");
    database.Run("CREATE INDEX IF NOT EXISTS ranks ON scores(stars DESC, since)");
    database.Run(
        "CREATE TABLE IF NOT EXISTS teams(number INTEGER PRIMARY KEY AUTOINCREMENT, id TEXT UNIQUE, "
        "name TEXT NOT NULL, open INTEGER NOT NULL, metadata TEXT NOT NULL, requiredLevel INTEGER NOT NULL, "
        "created INTEGER NOT NULL, newcomers INTEGER NOT NULL DEFAULT 0, won INTEGER NOT NULL DEFAULT 0)");
    database.Run(
        "CREATE TABLE IF NOT EXISTS members(player TEXT PRIMARY KEY REFERENCES players(id) ON DELETE CASCADE, "
        "team TEXT NOT NULL REFERENCES teams(id) ON DELETE CASCADE, owner INTEGER NOT NULL, joined INTEGER NOT NULL)");
    database.Run("CREATE INDEX IF NOT EXISTS seats ON members(team)");
    database.Run(
        "CREATE TABLE IF NOT EXISTS applications(team TEXT REFERENCES teams(id) ON DELETE CASCADE, "
        "player TEXT REFERENCES players(id) ON DELETE CASCADE, requested INTEGER NOT NULL, PRIMARY KEY(team, player))");
    database.Run("CREATE INDEX IF NOT EXISTS applicants ON applications(player)");
    // Simulated players whom real ones know, because they are in the same team or have asked to join it. They don't
    // start again with another name.
    database.Run(
        "CREATE TABLE IF NOT EXISTS acquaintances(player TEXT PRIMARY KEY REFERENCES players(id) ON DELETE CASCADE, "
        "since INTEGER NOT NULL)");
    RegisterTimes("teams", "created");
    RegisterTimes("members", "joined");
    RegisterTimes("applications", "requested");
    RegisterTimes("acquaintances", "since");
    CreateTeamTotals();
    // A database that was repaired may lack some of the players. Let `CatchUp` create these again.
    database.Run("DELETE FROM caught_up WHERE (SELECT COUNT(*) FROM players WHERE rival >= 0) < ?", {rivals});
}

// Keeps the totals of each team up to date, because adding up all players for each request would be too slow.
void SimulatedPlayers::CreateTeamTotals() {
    const std::string sumUp =
        "UPDATE teams SET won = (SELECT IFNULL(SUM(stars), 0) FROM members JOIN scores USING(player) WHERE team = id)";
    const std::string count = "(SELECT COUNT(*) FROM members WHERE team = id)";
    // Earlier builds had the number of members in a table of its own, and an index without names.
    for (const char* old : {"TRIGGER IF EXISTS grown", "TRIGGER IF EXISTS shrunk", "TRIGGER IF EXISTS seated",
                            "TRIGGER IF EXISTS unseated", "TABLE IF EXISTS team_sizes", "INDEX IF EXISTS largest_teams",
                            "INDEX IF EXISTS listed_teams"})
        database.Run(std::string("DROP ") + old);
    database.AddColumn("teams", "size", "INTEGER NOT NULL DEFAULT 0");
    database.Run(fmt::format("UPDATE teams SET size = {0} WHERE size <> {0}", count));  // also wrong after a repair
    database.Run("CREATE INDEX IF NOT EXISTS team_ranks ON teams(won DESC, number)");
    // A search only reads this index, because the metadata of teams can be long.
    database.Run("CREATE INDEX IF NOT EXISTS found_teams ON teams(size DESC, number, requiredLevel, name, id)");
    const std::string ofPlayer = "(SELECT team FROM members WHERE player = ";
    const struct {
        const char *name, *change;
        std::string team;
    } changes[] = {{"scored", "INSERT ON scores", ofPlayer + "new.player)"},
                   {"scored_on", "UPDATE OF stars ON scores WHEN new.stars <> old.stars", ofPlayer + "new.player)"},
                   {"unscored", "DELETE ON scores", ofPlayer + "old.player)"},
                   {"seated", "INSERT ON members", "new.team"},
                   {"reseated", "UPDATE OF player ON members", "new.team"},
                   {"unseated", "DELETE ON members", "old.team"}};
    for (const auto& [name, change, team] : changes)
        database.Run(fmt::format("CREATE TRIGGER IF NOT EXISTS {} AFTER {} BEGIN {}, size = {} WHERE id = {}; END",
                                 name, change, sumUp, count, team));
}

void SimulatedPlayers::RegisterTimes(std::string table, std::string column) {
    // Without it, `CatchUp` would read the whole table each minute.
    database.Run(fmt::format("CREATE INDEX IF NOT EXISTS {0}_{1} ON {0}({1})", table, column));
    timeColumns.emplace_back(std::move(table), std::move(column));
}

void SimulatedPlayers::CatchUp() {
    const std::int64_t now = Now();
    const auto last = database.Row("SELECT moment FROM caught_up");
    if (last && now / minute == last->Integer("moment") / minute) return;
    if (!last) Populate(now);
    database.Run(last ? "UPDATE caught_up SET moment = ?" : "INSERT INTO caught_up VALUES(?)", {now});
    const std::int64_t ahead = last ? std::max<std::int64_t>(0, last->Integer("moment") - now) : 0;
    for (const auto& [table, column] : timeColumns)
        database.Run(fmt::format("UPDATE {0} SET {1} = MIN(?1, {1} - ?2) WHERE {1} > ?1", table, column), {now, ahead});
    FindAcquaintances(last ? std::min(last->Integer("moment"), now) : now);
    eachMinute();

    const GameRules rules = Rules();
    for (int number = 0; number < rivals; ++number) {
        const auto row = database.Row(
            "SELECT name, seen, level, acquaintances.since AS knownSince FROM players LEFT JOIN scores ON "
            "scores.player = id LEFT JOIN acquaintances ON acquaintances.player = id WHERE rival = ?",
            {number});
        const Fields known = row.value_or(Fields());
        const bool isAcquaintance = known.Has("knownSince");
        const Rival rival(number, isAcquaintance ? std::optional(known.Integer("knownSince")) : std::nullopt);
        const std::int64_t played = rival.LastPlayed(now);
        int level = rival.Level(now, rules.levels);
        // Simulated players advance by a few levels at a time, even if many levels are published at once.
        if (known.Has("level") && !IsInFuture(known.Integer("seen"))) {
            const std::int64_t rise = played > known.Integer("seen") ? mostLevelsPerSession : 0;
            level = static_cast<int>(std::min<std::int64_t>(level, known.Integer("level") + rise));
        }
        // Acquaintances keep the names that earlier builds gave them.
        const bool keepsName = isAcquaintance && !known.Text("name").empty();
        database.Run("UPDATE players SET name = ?, seen = ? WHERE rival = ?",
                     {keepsName ? known.Text("name") : rival.Name(now), played, number});
        SaveScore(rival.Id(), {level, rival.StarsAt(now, level), played,
                               level > rules.levels ? rival.Trophies(now, rules.levels) : 0});
    }
}

// Updates the list of acquaintances. New ones stay as they were at `seen`, when they were last updated, because that is
// how real players know them.
void SimulatedPlayers::FindAcquaintances(std::int64_t seen) {
    const std::string known =
        " FROM players LEFT JOIN members ON player = id WHERE rival >= 0 AND "
        "(EXISTS(SELECT 1 FROM applications WHERE applications.player = id) OR "
        "EXISTS(SELECT 1 FROM members AS other CROSS JOIN players AS real ON real.id = other.player "
        "WHERE other.team = members.team AND real.rival IS NULL))";
    database.Run("DELETE FROM acquaintances WHERE player NOT IN (SELECT id" + known + ")");
    database.Run("INSERT OR IGNORE INTO acquaintances SELECT id, ?" + known, {seen});
}

void SimulatedPlayers::SaveScore(const std::string& player, const Score& score) {
    database.Run(
        "INSERT INTO scores(player, level, stars, since, trophies) VALUES(?, ?, ?, ?, ?) ON CONFLICT(player) "
        "DO UPDATE SET level = excluded.level, since = IIF(stars = excluded.stars, since, excluded.since), "
        "stars = excluded.stars, trophies = excluded.trophies",
        {player, score.level, score.stars, score.since, score.trophies});
}

void SimulatedPlayers::Populate(std::int64_t now) {
    for (int number = 0; number < rivals; ++number) {
        const Rival rival(number);
        // A repair creates lost players again, but without these values.
        database.Run(
            "INSERT INTO players(id, country, rival) VALUES(?, ?, ?) "
            "ON CONFLICT DO UPDATE SET country = excluded.country, rival = excluded.rival",
            {rival.Id(), rival.Country(), number});
    }
    if (!database.Row("SELECT 1 AS one FROM teams LIMIT 1")) CreateTeams(now);
}

void SimulatedPlayers::CreateTeams(std::int64_t now) {
    int next = 0;
    for (int number = 0; number < teams; ++number) {
        const auto draw = [number](const char* what, std::uint64_t count) {
            return static_cast<std::int64_t>(Draw(what, number, 0, count));
        };
        const std::string id = Digest(fmt::format("first team {}", number)).substr(0, 24);
        const std::int64_t requiredLevel = draw("level", 3) * 10;
        const auto entry = [](const char* key, std::string value) {
            return Value::Map{{"key", key}, {"value", value}};
        };
        const Value::List metadata = {entry("badge", fmt::format("clan_badge_{}", 1 + draw("badge", badges))),
                                      entry("desc", mottos[draw("motto", mottos.size())]),
                                      entry("requiredLevel", std::to_string(requiredLevel))};
        database.Run("INSERT INTO teams(id, name, open, metadata, requiredLevel, created) VALUES(?, ?, ?, ?, ?, ?)",
                     {id, fmt::format("{} {}", kinds[number / crowds.size()], crowds[number % crowds.size()]),
                      draw("open", 4) > 0, WriteJson(metadata), requiredLevel, now - 200 * day});
        const std::int64_t founders = 3 + draw("size", mostFounders - 2);
        for (std::int64_t seat = 0; seat < founders; ++seat, ++next)
            database.Run("INSERT INTO members VALUES(?, ?, ?, ?)",
                         {Rival(next).Id(), id, seat == 0, now - (150 - 10 * seat) * day});
    }
}

}  // namespace server
