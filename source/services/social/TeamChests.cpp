/*
 * Runs a weekly star chest for teams, with all progress in the store. Looking at the chest first
 * fixes the team's target, then writes the simulated members' stars up to now, and only then reads
 * the table and the sum. Real members add their stars by posts, which must name the running event
 * and their present team. No timer is involved: the event follows from the clock, and simulated
 * progress is as fresh as the last look.
 */
#include "services/social/TeamChests.h"

#include "services/frame/Time.h"
#include "services/world/Rival.h"

namespace services {
namespace {

// On Saturdays, at midnight on the Pacific clock.
constexpr std::int64_t weekBegins = 2 * day + 8 * hour;
// A day shorter than the week: on the seventh day the chest can still be looked at, but `AddStars`
// refuses.
constexpr std::int64_t length = 6 * day;
constexpr std::int64_t mostStarsInAPost = 1000;

// The simulated members alone come close, and need a little help.
constexpr std::int64_t percentOfSimulated = 90;
constexpr std::int64_t starsOfRealMember = 40;
constexpr std::int64_t roundTo = 10;

// Whole weeks since the first beginning, rounded down. If `Now()` is 10 days, 7 days 16 hours have
// passed since `weekBegins`, which is one whole week, so the start is 9 days 8 hours.
std::int64_t CurrentStart() { return (Now() - weekBegins) / week * week + weekBegins; }
// The first ten characters of an ISO time are its date, enough to tell weekly events apart.
// Clients send this id back with their stars.
std::string IdOf(std::int64_t start) { return "chest_" + ToIso(start).substr(0, 10); }

// For each member who opens it.
Value::List Rewards() {
    const auto reward = [](const char* type, int quantity) {
        return Value::Map{{"type", type}, {"quantity", quantity}};
    };
    return {reward("Coin", 150), reward("Rainbow", 1), reward("Shovel", 1)};
}

// Of the event that began at `start`, for a member since `joined`.
std::int64_t StarsOfRival(const Fields& member, std::int64_t start, std::int64_t until) {
    // Stars from before joining don't count. With an event from day 0 to 6, a rival who joined on
    // day 2 counts from day 2, and one who joined on day 6 or later gives 0.
    const std::int64_t from = std::max(start, member.Whole("joined"));
    return from < until ? Rival(static_cast<int>(member.Whole("rival"))).StarsWithin(from, until) : 0;
}

}  // namespace

TeamChests::TeamChests(Store& store, Router& router, const Teams& teams) : store(store), teams(teams) {
    store.Run(
        "CREATE TABLE IF NOT EXISTS chests(team TEXT REFERENCES teams(id) ON DELETE CASCADE, start INTEGER, "
        "target INTEGER NOT NULL, PRIMARY KEY(team, start))");
    store.Run(
        "CREATE TABLE IF NOT EXISTS chest_stars(team TEXT REFERENCES teams(id) ON DELETE CASCADE, start INTEGER, "
        "player TEXT REFERENCES players(id) ON DELETE CASCADE, stars INTEGER NOT NULL, "
        "PRIMARY KEY(team, start, player))");
    router.Add("GET /v1.0/teamchest", [this](const Request& request) { return Describe(request); });
    router.Add("POST /v1.0/teamchest/stars", [this](const Request& request) { return AddStars(request); });
}

Answer TeamChests::Describe(const Request& request) {
    const std::int64_t start = CurrentStart();
    Value::Map answer{{"id", IdOf(start)}, {"end", ToIso(start + length)}, {"rewards", Rewards()}};
    const std::string team = teams.TeamOf(request.player);
    // Without a team the answer keeps just the id, the end and the rewards.
    if (team.empty()) return answer;

    const std::int64_t target = Target(team, start);
    CatchUp(team, start);
    Value::List members;
    // The start is compared in the join, not in WHERE, so that members without a row for this
    // event stay in the list with 0 stars. Among equals, whoever joined first comes first.
    for (const Fields& row : store.Rows("SELECT id, name, IFNULL(stars, 0) AS stars FROM members "
                                        "JOIN players ON id = members.player LEFT JOIN chest_stars ON "
                                        "chest_stars.player = id AND chest_stars.team = members.team AND start = ? "
                                        "WHERE members.team = ? ORDER BY stars DESC, joined",
                                        {start, team}))
        members.push_back(row.All());
    answer.Set("teamId", team);
    answer.Set("teamName", store.Row("SELECT name FROM teams WHERE id = ?", {team})->Text("name"));
    // Also of those who have left since.
    answer.Set(
        "stars",
        store.Row("SELECT IFNULL(SUM(stars), 0) AS stars FROM chest_stars WHERE team = ? AND start = ?", {team, start})
            ->Whole("stars"));
    answer.Set("target", target);
    answer.Set("members", members);
    return answer;
}

Answer TeamChests::AddStars(const Request& request) {
    const Fields body = request.Json();
    const std::int64_t stars = body.Whole("stars"), start = CurrentStart();
    if (stars < 0 || stars > mostStarsInAPost) throw Refusal(400, "nobody wins so many stars");
    const std::string team = teams.TeamOf(request.player);
    // The client names the team it won the stars for, so stars from before a change of team don't
    // go to the new one.
    if (team.empty() || team != body.Text("teamId")) throw Refusal(403, "not in this team");
    if (body.Text("id") != IdOf(start) || Now() >= start + length) throw Refusal(409, "it is over");
    // Posts carry what was won since the last one, not a total: 30 and then 12 make 42.
    store.Run(
        "INSERT INTO chest_stars VALUES(?, ?, ?, ?) "
        "ON CONFLICT DO UPDATE SET stars = stars + excluded.stars",
        {team, start, request.player, stars});
    return {};
}

std::int64_t TeamChests::Target(const std::string& team, std::int64_t start) {
    if (const auto chest = store.Row("SELECT target FROM chests WHERE team = ? AND start = ?", {team, start}))
        return chest->Whole("target");
    // Simulated members count with the stars they will win up to the end of the event, real ones
    // with a flat number.
    std::int64_t simulated = 0, real = 0;
    for (const Fields& member :
         store.Rows("SELECT rival, joined FROM members JOIN players ON id = player WHERE team = ?", {team})) {
        if (member.Has("rival"))
            simulated += StarsOfRival(member, start, start + length);
        else
            real += starsOfRealMember;
    }
    // Multiplies before dividing to lose less in whole numbers, then rounds down to tens. With 730
    // simulated stars and two real members: 657 + 80 = 737, so the target is 730.
    const std::int64_t target = (simulated * percentOfSimulated / 100 + real) / roundTo * roundTo;
    store.Run("INSERT INTO chests VALUES(?, ?, ?)", {team, start, target});
    return target;
}

// Writes totals counted from the start, unlike `AddStars`, which adds. Replacing the row therefore
// makes repeated calls harmless to the sum. The time is capped at the end, so the last day of the
// week brings no more stars.
void TeamChests::CatchUp(const std::string& team, std::int64_t start) {
    const std::int64_t until = std::min(Now(), start + length);
    for (const Fields& member : store.Rows("SELECT player, rival, joined FROM members JOIN players ON id = player "
                                           "WHERE team = ? AND rival IS NOT NULL",
                                           {team}))
        store.Run("INSERT OR REPLACE INTO chest_stars VALUES(?, ?, ?, ?)",
                  {team, start, member.Text("player"), StarsOfRival(member, start, until)});
}

}  // namespace services
