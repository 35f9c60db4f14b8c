#include "server/simulation/SimulatedPlayers.h"

#include <algorithm>
#include <array>
#include <fmt/core.h>

#include "engine/core/Json.h"
#include "server/framework/Time.h"
#include "server/framework/Tokens.h"
#include "server/simulation/Rival.h"

namespace server {

constexpr int joinableTeams = 50;
constexpr int badges = 19;
constexpr int fewestFounders = 3, mostFounders = 12;
constexpr std::int64_t mostLevelsPerSession = 6;
constexpr std::int64_t updatedPlayers = 3000;  // in a minute, so that others don't wait for long

constexpr std::array kinds = {"Merry", "Sunny", "Sleepy", "Wild", "Golden", "Tiny", "Brave", "Lucky"};
constexpr std::array crowds = {"Gardeners", "Plums", "Hedgehogs", "Bees", "Berries", "Robins", "Pumpkins", "Squirrels"};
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
    // The country decides on which leaderboard a player is. It is '' for simulated players on all of them, '-' for
    // those on none, and null for players without a country.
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
    database.Run("DROP INDEX IF EXISTS ranks");  // earlier builds had all simulated players on the leaderboards
    database.Run(fmt::format("CREATE INDEX IF NOT EXISTS global_ranks ON scores(stars DESC, since, country) WHERE {}",
                             isRanked));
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
    RegisterTimes("teams", "created");
    RegisterTimes("members", "joined");
    RegisterTimes("applications", "requested");
    CreateTeamTotals();
    // A database that was repaired may lack some of the players. Let `CatchUp` create these again.
    database.Run("DELETE FROM caught_up WHERE (SELECT COUNT(*) FROM players WHERE rival >= 0) < ?", {CountNumbers()});
    // Earlier builds founded 56 teams first, but took the members away from some of them. These get new ones, like a
    // team that a player has founded. Don't count them while some players are missing.
    database.Run(
        "UPDATE teams SET simulated = IFNULL(simulated, number <= 56) AND ? <= (SELECT COUNT(*) FROM members "
        "JOIN players ON players.id = player WHERE team = teams.id AND rival >= 0) "
        "WHERE simulated IS NOT 0 AND EXISTS(SELECT 1 FROM caught_up)",
        {fewestFounders});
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
    database.AddColumn("teams", "simulated", "INTEGER");  // true if simulated members lead the team
    database.Run(fmt::format("UPDATE teams SET size = {0} WHERE size <> {0}", count));  // also wrong after a repair
    database.Run("CREATE INDEX IF NOT EXISTS team_ranks ON teams(won DESC, number)");
    // A search only reads this index, because the metadata of teams can be long.
    database.Run("CREATE INDEX IF NOT EXISTS found_teams ON teams(size DESC, number, requiredLevel, name, id)");
    database.Run("CREATE INDEX IF NOT EXISTS simulated_teams ON teams(size DESC, number) WHERE simulated");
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
    if (!last)
        for (std::int64_t number = 0, count = CountNumbers(); number < count; ++number) Add(number);
    database.Run(last ? "UPDATE caught_up SET moment = ?" : "INSERT INTO caught_up VALUES(?)", {now});
    const std::int64_t ahead = last ? std::max<std::int64_t>(0, last->Integer("moment") - now) : 0;
    for (const auto& [table, column] : timeColumns)
        database.Run(fmt::format("UPDATE {0} SET {1} = MIN(?1, {1} - ?2) WHERE {1} > ?1", table, column), {now, ahead});
    CreateTeams();
    const std::int64_t first = now / minute % (CountNumbers() / updatedPlayers + 1) * updatedPlayers;
    Update(first, first + updatedPlayers - 1);
}

void SimulatedPlayers::Update(std::int64_t first, std::int64_t last) {
    const std::int64_t now = Now();
    const int levels = Rules().levels;
    for (const Fields& known : database.Rows("SELECT rival, seen, IFNULL(level, 0) AS level, IFNULL(stars, 0) AS stars "
                                             "FROM players LEFT JOIN scores ON player = id WHERE rival BETWEEN ? AND ?",
                                             {first, last})) {
        const Rival rival(static_cast<int>(known.Integer("rival")));
        const std::int64_t played = rival.LastPlayed(now), seen = known.Integer("seen"),
                           before = known.Integer("level");
        if (played == seen && before > 0) continue;
        std::int64_t reached = rival.Level(now, levels);
        // Simulated players advance by a few levels at a time, even if many levels are published at once.
        if (before > 0) reached = std::min(reached, before + (played > seen ? mostLevelsPerSession : 0));
        std::int64_t level = reached, stars = rival.StarsAt(static_cast<int>(reached));
        // Real players would miss the progress of their team mates. Others may start again, so that the leaderboards
        // don't get harder over the years.
        if (known.Integer("rival") >= rivals || HasRealMates(rival.Id())) {
            level = std::clamp<std::int64_t>(before, level, levels + 1);
            stars = std::clamp<std::int64_t>(known.Integer("stars"), stars, 3 * level - 3);
        }
        // They keep the names that earlier builds gave them.
        database.Run("UPDATE players SET name = IIF(name = '', ?, name), seen = ? WHERE id = ?",
                     {rival.Name(), played, rival.Id()});
        SaveScore(rival.Id(), {level, stars, played, level > levels ? rival.Trophies() : 0});
    }
}

bool SimulatedPlayers::HasRealMates(const std::string& player) const {
    return database
        .Row(
            "SELECT 1 AS one FROM members AS own CROSS JOIN members AS mate ON mate.team = own.team "
            "CROSS JOIN players ON id = mate.player WHERE own.player = ? AND rival IS NULL",
            {player})
        .has_value();
}

void SimulatedPlayers::SaveScore(const std::string& player, const Score& score) {
    database.Run(
        "INSERT INTO scores(player, level, stars, since, trophies) VALUES(?, ?, ?, ?, ?) ON CONFLICT(player) "
        "DO UPDATE SET level = excluded.level, since = IIF(stars = excluded.stars, since, excluded.since), "
        "stars = excluded.stars, trophies = excluded.trophies",
        {player, score.level, score.stars, score.since, score.trophies});
}

std::int64_t SimulatedPlayers::CountNumbers() const {
    return database.Row("SELECT MAX(?, IFNULL(MAX(rival) + 1, 0)) AS count FROM players", {rivals})->Integer("count");
}

void SimulatedPlayers::Add(std::int64_t number) {
    const Rival rival(static_cast<int>(number));
    // A repair creates lost players again, but without these values.
    database.Run(
        "INSERT INTO players(id, country, rival) VALUES(?, ?, ?) "
        "ON CONFLICT DO UPDATE SET country = excluded.country, rival = excluded.rival",
        {rival.Id(), number < rivals ? rival.Country() : "-", number});
}

std::string SimulatedPlayers::Create(std::int64_t level) {
    const std::int64_t number = CountNumbers();
    const std::string id = Rival(static_cast<int>(number)).Id();
    Add(number);
    Update(number, number);
    // The stars stay as they are, so that a team doesn't have more of them because it requires a level.
    database.Run("UPDATE scores SET level = MAX(level, ?) WHERE player = ?",
                 {std::min<std::int64_t>(level, Rules().levels + 1), id});
    return id;
}

std::string SimulatedPlayers::CreateTeam(const std::string& name, bool open, const std::string& metadata,
                                         std::int64_t requiredLevel, bool isSimulated) {
    database.Run("INSERT INTO teams(name, open, metadata, requiredLevel, created, simulated) VALUES(?, ?, ?, ?, ?, ?)",
                 {name, open, metadata, requiredLevel, Now(), isSimulated});
    const std::int64_t number = database.Row("SELECT last_insert_rowid() AS number")->Integer("number");
    const std::string id = Digest(fmt::format("team {}", number)).substr(0, 24);
    database.Run("UPDATE teams SET id = ? WHERE number = ?", {id, number});
    return id;
}

void SimulatedPlayers::CreateTeams() {
    const std::string count = fmt::format("SELECT COUNT(*) AS teams FROM teams WHERE {}", joinable);
    while (database.Row(count)->Integer("teams") < joinableTeams) {
        const std::int64_t number = database.Row("SELECT IFNULL(MAX(number), 0) AS last FROM teams")->Integer("last");
        const auto draw = [number](const char* what, std::uint64_t options) {
            return static_cast<std::int64_t>(Draw(what, number, 0, options));
        };
        const std::int64_t requiredLevel = draw("level", 3) * 10;
        const auto entry = [](const char* key, std::string value) {
            return Value::Map{{"key", key}, {"value", value}};
        };
        const Value::List metadata = {entry("badge", fmt::format("clan_badge_{}", 1 + draw("badge", badges))),
                                      entry("desc", mottos[draw("motto", mottos.size())]),
                                      entry("requiredLevel", std::to_string(requiredLevel))};
        constexpr std::int64_t names = kinds.size() * crowds.size();
        const std::string suffix = number < names ? "" : fmt::format(" {}", number / names + 1);
        const std::string team = CreateTeam(
            fmt::format("{} {}{}", kinds[number % names / crowds.size()], crowds[number % crowds.size()], suffix),
            draw("open", 4) > 0, WriteJson(metadata), requiredLevel, true);
        // Simulated players who have no team, for example because they have made room for others, found this one.
        const std::int64_t founders = fewestFounders + draw("size", mostFounders - 2);
        const std::vector<Fields> free = database.Rows(
            "SELECT id FROM players WHERE rival >= 0 AND id NOT IN (SELECT player FROM members) "
            "AND id NOT IN (SELECT player FROM applications) ORDER BY rival LIMIT ?",
            {founders});
        for (std::int64_t seat = 0; seat < founders; ++seat)
            database.Run("INSERT INTO members VALUES(?, ?, ?, ?)",
                         {seat < std::ssize(free) ? free[seat].Text("id") : Create(requiredLevel), team, seat == 0,
                          Now() - (150 - 10 * seat) * day});
    }
}

}  // namespace server
