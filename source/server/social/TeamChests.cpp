/*
 * Keeps one chest of stars for each team and week in one table, and the part of each participant
 * in another. Teams asks for a player's chests through a callback while it answers for the
 * player's own team, and the game posts the stars that real players have won. The stars of
 * simulated members come from no request: they are worked out from the time that has passed
 * whenever a chest is read. A player who reads the current chest gets a row with zero stars, and
 * this row later proves that late stars belong there.
 */
#include "server/social/TeamChests.h"

#include <algorithm>
#include <map>

#include "server/framework/Time.h"
#include "server/simulation/Rival.h"
#include "server/social/Contest.h"

namespace server {
namespace {

// The reward of each member: some coins, a mower, a fountain, a roller and a rake.
constexpr std::pair<const char*, int> rewards[] = {
    {"Coin", 50}, {"ClearRowRL", 1}, {"ClearColBT", 1}, {"ClearRowLR", 1}, {"ClearColTB", 1}};

// Each real member who has played in the last week is expected to win this many stars.
constexpr std::int64_t starsPerDay = 2;
// Also the target of a team whose real members have all been away for a week, because nobody is
// then expected to win stars.
constexpr std::int64_t lowestTarget = 5;
constexpr std::int64_t mostStarsPerPost = 1000;
constexpr int storedChests = 8;         // of each team
constexpr int mostParticipants = 1000;  // of each chest, because any number of strangers can join and leave
// Limits both the chests that are found by the player's stars and the list of earlier chests as a
// whole. This week's chest of the own team comes on top.
constexpr int mostEarlierChests = 20;

constexpr Reason isOver{409, "that chest is over"};
constexpr Reason noMember{403, "not in this team"};

// The first ten characters are the date in the form YYYY-MM-DD. Weeks start seven days apart, so
// two of them never share an id.
std::string IdOf(std::int64_t start) { return ToIso(start).substr(0, 10); }
std::int64_t StarsIn(const Fields& chest) { return chest.Integer("realStars") + chest.Integer("rivalStars"); }

}  // namespace

TeamChests::TeamChests(Database& database, Router& router, Teams& teams) : database(database), teams(teams) {
    // Simulated members win `rivalTarget` stars until the end of the week. Only earlier builds read `begun`.
    database.Run(
        "CREATE TABLE IF NOT EXISTS chests(number INTEGER PRIMARY KEY AUTOINCREMENT, "
        "team TEXT NOT NULL REFERENCES teams(id) ON DELETE CASCADE, start INTEGER NOT NULL, begun INTEGER NOT NULL, "
        "target INTEGER NOT NULL, rivalTarget INTEGER NOT NULL, realStars INTEGER NOT NULL DEFAULT 0, "
        "rivalStars INTEGER NOT NULL DEFAULT 0, UNIQUE(team, start))");
    // All members who have seen the chest, with their part of the stars.
    database.Run(
        "CREATE TABLE IF NOT EXISTS chest_stars(player TEXT REFERENCES players(id) ON DELETE CASCADE, "
        "chest INTEGER REFERENCES chests(number) ON DELETE CASCADE, stars INTEGER NOT NULL, "
        "PRIMARY KEY(player, chest))");
    // The primary key starts with the player, so it doesn't help to find all rows of one chest, as
    // AddStars does when it trims them.
    database.Run("CREATE INDEX IF NOT EXISTS chest_members ON chest_stars(chest)");
    // The callback holds `this`, so this object must stay in its place for as long as `teams`
    // answers requests.
    teams.extendOwnTeam.push_back([this](const std::string& player, const std::string& team, Value::Map& response) {
        response.Set("chests", ChestsOf(player, team));
    });
    // Teams calls this before it moves the membership. The stars stay in the chests where they
    // were won, but under the new player.
    teams.onAccountReplaced.push_back([&database](const std::string& player, const std::string& former) {
        database.ReplaceSome("chest_stars", "player", former, player);
    });
    router.Add("POST /v1.0/teams/chest",
               {"Adds stars to the [team's chest](server.md#the-team-chest). They may be for a former team or for last "
                "week's chest, because the game sends them later if the connection fails.",
                {noMember, isOver}},
               [this](const Request& request) { return Post(request); });
}

Response TeamChests::Post(const Request& request) {
    const Fields& body = request.Json();
    const std::string id = body.Text("id"), team = body.Text("team");
    const std::int64_t stars = body.Integer("stars", 1, mostStarsPerPost);
    // Two ids are valid: this week's and last week's. Whatever isn't this week's is first taken
    // for last week's, and the comparison below then rejects it if it's older, in the future or no
    // date at all.
    const std::int64_t running = LeagueStart(), start = id == IdOf(running) ? running : running - week;
    if (id != IdOf(start)) throw RequestError(isOver);
    // Only a present member can start this week's chest by sending stars. In the other cases, the
    // chest must exist already.
    const bool isCurrent = start == running && !team.empty() && teams.TeamOf(request.player) == team;
    const auto chest = isCurrent ? FindOrStart(team) : Find(team, start);
    if (!chest) throw RequestError(isOver);
    // Late stars only count for players who were in the team that week.
    if (!isCurrent && !database.Row("SELECT 1 AS one FROM chest_stars WHERE player = ? AND chest = ?",
                                    {request.player, chest->Integer("number")}))
        throw RequestError(noMember);
    AddStars(*chest, request.player, stars);
    // AddStars records the player's part, and this line the sum of the chest. A full chest still
    // takes stars, so `realStars` can exceed the target.
    database.Run("UPDATE chests SET realStars = realStars + ? WHERE number = ?", {stars, chest->Integer("number")});
    return {};
}

Value::List TeamChests::ChestsOf(const std::string& player, const std::string& team) {
    const std::int64_t running = LeagueStart();
    Value::List chests;
    const auto add = [&](const Fields& chest) {
        // CatchUp writes to the database and leaves `chest` as it was, so the row must be read
        // again before its stars are compared or described.
        CatchUp(chest);
        const Fields updated = Find(chest.Text("team"), chest.Integer("start")).value();
        const bool isCurrent = chest.Text("team") == team && chest.Integer("start") == running;
        // A chest of a former team only matters if it can be opened.
        if (isCurrent || chest.Integer("start") < running || StarsIn(updated) >= updated.Integer("target"))
            chests.push_back(Describe(updated, player));
    };
    // The inner query picks chests of this week and the last one, but not this week's chest of the
    // own team, which follows at the end. A chest qualifies if the player has won stars in it, or
    // if it belongs to the present team and the player joined before this week began. Under the
    // limit, the own team goes first, then the newest chests. The outer query puts the result in
    // order of weeks.
    for (const Fields& earlier : database.Rows(
             "SELECT * FROM (SELECT * FROM chests WHERE start BETWEEN ?3 - ?4 AND ?3 AND (team <> ?2 OR start < ?3) "
             "AND (number IN (SELECT chest FROM chest_stars WHERE player = ?1 AND stars > 0 "
             "ORDER BY chest DESC LIMIT ?5) OR "
             "number IN (SELECT number FROM members JOIN chests USING(team) WHERE player = ?1 AND joined < ?3)) "
             "ORDER BY team = ?2 DESC, number DESC LIMIT ?5) ORDER BY start, team = ?2 DESC",
             {player, team, running, week, mostEarlierChests}))
        add(earlier);
    // Without a team, there is nothing to fill, so the entry only tells which week is running and
    // when it ends.
    if (team.empty()) {
        chests.push_back(Value::Map{{"id", IdOf(running)}, {"end", ToIso(running + week)}});
        return chests;
    }
    const Fields current = FindOrStart(team);
    // Post looks for this row if the player leaves the team before late stars arrive, and next
    // week, FindOrStart counts players who have one for the whole week. The check saves a write
    // when the row exists.
    if (!database.Row("SELECT 1 AS one FROM chest_stars WHERE player = ? AND chest = ?",
                      {player, current.Integer("number")}))
        AddStars(current, player, 0);
    add(current);
    return chests;
}

Value::Map TeamChests::Describe(const Fields& chest, const std::string& reader) const {
    const std::int64_t start = chest.Integer("start");
    Value::List items, members;
    for (const auto& [type, quantity] : rewards) items.push_back(Value::Map{{"type", type}, {"quantity", quantity}});
    // The LEFT JOIN keeps members without a row, who get 0 stars. UNION drops duplicates, so a
    // reader who is still in the team appears once.
    for (const Fields& row : database.Rows("SELECT id, name, IFNULL(stars, 0) AS stars FROM players "
                                           "LEFT JOIN chest_stars ON player = id AND chest = ?1 "
                                           "WHERE id IN (SELECT player FROM members WHERE team = ?2 UNION SELECT ?3) "
                                           "ORDER BY stars DESC, number",
                                           {chest.Integer("number"), chest.Text("team"), reader}))
        members.push_back(row.All());
    return {{"id", IdOf(start)},
            {"end", ToIso(start + week)},
            {"team", chest.Text("team")},
            {"teamName", database.Row("SELECT name FROM teams WHERE id = ?", {chest.Text("team")})->Text("name")},
            {"target", chest.Integer("target")},
            {"stars", StarsIn(chest)},
            {"rewards", items},
            {"members", members}};
}

std::optional<Fields> TeamChests::Find(const std::string& team, std::int64_t start) const {
    return database.Row("SELECT * FROM chests WHERE team = ? AND start = ?", {team, start});
}

Fields TeamChests::FindOrStart(const std::string& team) {
    const std::int64_t start = LeagueStart();
    auto chest = Find(team, start);
    if (!chest) {
        // These values only last until the members are counted below.
        database.Run("INSERT INTO chests(team, start, begun, target, rivalTarget) VALUES(?1, ?2, ?2, ?3, 0)",
                     {team, start, lowestTarget});
        // AUTOINCREMENT never reuses a number, so the highest numbers are the newest chests. The
        // rows of `chest_stars` go with the chests that are deleted.
        database.Run(
            "DELETE FROM chests WHERE team = ?1 AND number NOT IN "
            "(SELECT number FROM chests WHERE team = ?1 ORDER BY number DESC LIMIT ?2)",
            {team, storedChests});
        chest = Find(team, start);
    }
    // A full chest keeps its target. Otherwise, a new member would raise it, and the chest would
    // no longer be full.
    if (StarsIn(*chest) >= chest->Integer("target")) return *chest;
    // Members who were away last week count from now on. Otherwise, a mate who returns on the last day would move a
    // chest out of reach that is nearly full.
    const Fields members = *database.Row(
        "SELECT COUNT(rival) AS rivals, SUM(CASE WHEN rival IS NOT NULL OR seen <= ?2 - ?4 THEN 0 "
        "WHEN joined > ?3 THEN ?3 + ?4 - joined "
        "WHEN id IN (SELECT player FROM chests JOIN chest_stars ON chest = chests.number "
        "WHERE team = ?1 AND start = ?3 - ?4) THEN ?4 ELSE ?3 + ?4 - ?2 END) AS time "
        "FROM members CROSS JOIN players ON id = player WHERE team = ?1",
        {team, Now(), start, week});
    // `time` adds up the time that real members have this week. Three who also took part last week
    // have 21 days, so 42 stars are expected. One who joins two days before the end adds 4.
    // Multiplying first keeps parts of a day: 12 hours still count for one star.
    const std::int64_t expected = starsPerDay * members.Integer("time") / day;
    // Simulated members win as many stars as the real ones at most. With 42 expected stars and
    // enough rivals, the target is 84. If there are few rivals, their average limits their part.
    const std::int64_t rivalTarget = std::min(expected, members.Integer("rivals") * Rival::averageStars);
    const std::int64_t target = std::max(lowestTarget, expected + rivalTarget);
    if (target == chest->Integer("target") && rivalTarget == chest->Integer("rivalTarget")) return *chest;
    database.Run("UPDATE chests SET target = ?, rivalTarget = ? WHERE number = ?",
                 {target, rivalTarget, chest->Integer("number")});
    return Find(team, start).value();
}

// Works from the stored chest and the clock, so it doesn't matter how long ago the last call was.
// With a `rivalTarget` of 42, two days give 42 * 2 / 7 = 12 stars. The elapsed time stops at one
// week, so last week's chest gets the whole `rivalTarget`.
void TeamChests::CatchUp(const Fields& chest) {
    const std::int64_t start = chest.Integer("start"), known = chest.Integer("rivalStars");
    // Divide the total, because the parts of single players are too small to round.
    const std::int64_t wonByNow =
        chest.Integer("rivalTarget") * std::clamp<std::int64_t>(Now() - start, 0, week) / week;
    // Simulated members don't fill a chest beyond its target. If real members have passed it, the
    // difference is negative and the call ends below. Stars that were won before stay, even if the
    // target has shrunk since.
    const std::int64_t total = std::min(wonByNow, chest.Integer("target") - chest.Integer("realStars"));
    if (total <= known) return;
    std::vector<Fields> rivals = database.Rows(
        "SELECT player, rival FROM members JOIN players ON id = player WHERE team = ? AND rival IS NOT NULL",
        {chest.Text("team")});
    if (rivals.empty()) return;
    // Each week, others are the most eager ones.
    std::ranges::sort(rivals, {}, [&](const Fields& one) { return Draw("eager", one.Integer("rival"), start, 1000); });
    std::map<std::string, std::int64_t> shares;
    // The loop starts where the last call ended, so each star is given out once. The smaller of
    // two draws favours the front of the sorted list: with two rivals and even draws, the first
    // one gets three of four stars.
    for (std::int64_t star = known; star < total; ++star) {
        const auto draw = [&](const char* what) { return Draw(what, star, chest.Integer("number"), rivals.size()); };
        ++shares[rivals[std::min(draw("one"), draw("two"))].Text("player")];
    }
    for (const auto& [player, stars] : shares) AddStars(chest, player, stars);
    // Stores where the next call starts. Without it, the same stars would be given out again.
    database.Run("UPDATE chests SET rivalStars = ? WHERE number = ?", {total, chest.Integer("number")});
}

// Leaves the sums in `chests` alone, so callers that add stars must update them. `stars` may be 0,
// just to record that the player has seen the chest.
void TeamChests::AddStars(const Fields& chest, const std::string& player, std::int64_t stars) {
    database.Run(
        "INSERT INTO chest_stars VALUES(?, ?, ?) ON CONFLICT(player, chest) DO UPDATE SET stars = stars + "
        "excluded.stars",
        {player, chest.Integer("number"), stars});
    // Beyond the limit, the rows with the fewest stars go first, and the older ones among equals.
    database.DeleteSome("chest_stars", "chest = ? ORDER BY stars DESC, rowid DESC", {chest.Integer("number")},
                        mostParticipants);
}

}  // namespace server
