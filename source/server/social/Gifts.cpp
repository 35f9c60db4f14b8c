/*
 * Stores requests for lives and the lives sent in reply, and adds both to the description of the
 * player's team. `life_requests` has one row per player, and a life belongs to a request if taker
 * and request time match, so the count of helpers starts at zero with each new request. Simulated
 * members act only when somebody looks: `CatchUp` works out what they would have asked for and
 * sent by now, and stores it with the times at which it would have happened. It must run before
 * requests are read or limits are checked.
 */
#include "server/social/Gifts.h"

#include "engine/core/Json.h"
#include "server/framework/Time.h"
#include "server/simulation/Rival.h"

namespace server {

constexpr int livesPerRequest = 5;
constexpr int livesAmongRivals = 2;  // simulated players leave the rest to real ones
constexpr int listedGifts = 500;     // the others follow when these are claimed
// An older request can't be helped by players any more, but its row remains, because it also
// determines when the player may ask again.
constexpr std::int64_t requestStaysOpen = day;

constexpr Reason notInAnyTeam{403, "not in a team"};
constexpr Reason requestedTooRecently{409, "asked too recently"};
constexpr Reason notTeamMates{403, "not in the same team"};
constexpr Reason noLivesRequest{404, "this player hasn't asked for lives"};
constexpr Reason hasHelped{409, "already helped"};
constexpr Reason othersHelped{409, "others have already helped"};
constexpr Reason helpLimitReached{403, "sent enough lives for this hour"};
constexpr Reason noGift{409, "no such gift"};

// Claimed gifts are deleted after this time, others never. Players may return to an old device after a long time, and
// it then repeats a claim to which it got no reply.
constexpr std::int64_t claimsStoredFor = 400 * day;    // from the claim
// A row whose `claimed` is 1 holds no time of the claim, so its age can only be counted from
// `gifted`.
constexpr std::int64_t untimedClaimsStoredFor = week;  // from the gift

// The queries below use CROSS JOIN to make the database look up the team first, because a team has few members.

// How simulated members help.
constexpr std::uint64_t helpfulPercent = 60;
// A member to whom the requester sent a life in the 3 days before the request helps without a
// draw, and soon.
constexpr std::int64_t returnsFavoursFor = 3 * day;
// Upper limits of the random delay: `quick` for returned favours, `soon` for real requesters and
// `late` for simulated ones. Another minute is added to each.
constexpr std::int64_t quick = 10 * minute, soon = 2 * hour, late = 12 * hour;

Gifts::Gifts(Database& database, Router& router, Teams& teams, SimulatedPlayers& simulation)
    : database(database), teams(teams), simulation(simulation) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS life_requests(player TEXT PRIMARY KEY REFERENCES players(id) ON DELETE CASCADE, "
        "requested INTEGER NOT NULL)");
    simulation.RegisterTimes("life_requests", "requested");
    // Gifts are kept if the giver's account is deleted, because they belong to the player who got them. `claimed` is
    // the time of the claim, or 0. It is 1 for gifts to simulated players, and for those claimed in earlier builds.
    database.Run(
        "CREATE TABLE IF NOT EXISTS lives(giver TEXT NOT NULL, "
        "taker TEXT REFERENCES players(id) ON DELETE CASCADE, requested INTEGER, gifted INTEGER NOT NULL, "
        "claimed INTEGER NOT NULL DEFAULT 0, PRIMARY KEY(taker, requested, giver))");
    // Serves `HelpsInThisHour`, which selects one giver and a range of times.
    database.Run("CREATE INDEX IF NOT EXISTS given ON lives(giver, gifted)");
    // Serves both halves of the condition with which `CatchUp` finds outdated rows.
    database.Run("CREATE INDEX IF NOT EXISTS claims ON lives(claimed, gifted)");
    // Has the order in which `Describe` lists the gifts, and leaves out the claimed ones, which
    // may be stored for long.
    database.Run("CREATE INDEX IF NOT EXISTS unclaimed ON lives(taker, gifted, giver) WHERE NOT claimed");
    teams.beforeRead.push_back([this](const std::string& team) { CatchUp(team); });
    teams.extendOwnTeam.push_back([this](const std::string& player, const std::string& team, Value::Map& response) {
        response.Set("gifting", Describe(player, team));
    });
    // Unclaimed lives move to the new account. If both accounts have a request, `OR IGNORE` keeps
    // the one of `player`, because there can be only one.
    teams.onAccountReplaced.push_back([&database](const std::string& player, const std::string& former) {
        database.ReplaceSome("lives", "taker", former, player);
        database.Run("UPDATE OR IGNORE life_requests SET player = ? WHERE player = ?", {player, former});
    });
    router.Add(
        "POST /v1.0/gifting/request",
        {"Asks the team for lives. Members then see the player among the `requesters` of `GET /v1.0/teams/user`.",
         {notInAnyTeam, requestedTooRecently}},
        [this](const Request& request) { return RequestLives(request); });
    router.Add("POST /v1.0/gifting/requests/PLAYER/help",
               {"Sends a life to a member who has asked for lives. The member then sees it among the `gifters` of `GET "
                "/v1.0/teams/user`.",
                {notTeamMates, noLivesRequest, hasHelped, othersHelped, helpLimitReached}},
               [this](const Request& request) { return Help(request); });
    router.Add("POST /v1.0/gifting/claim",
               {"Claims a life that a member has sent, and removes it from the `gifters`. A repeated attempt has a new "
                "id, so reply with 200 if the life has already been claimed.",
                {noGift}},
               [this](const Request& request) { return Claim(request); });
}

Response Gifts::RequestLives(const Request& request) {
    if (teams.TeamOf(request.player).empty()) throw RequestError(notInAnyTeam);
    const std::int64_t now = Now(), pause = simulation.Rules().secondsBetweenRequests;
    const auto last = database.Row("SELECT requested FROM life_requests WHERE player = ?", {request.player});
    // With a pause of 4 hours, a request at 10:00 blocks others until 13:59:59, and one at
    // 14:00:00 is accepted.
    if (last && last->Integer("requested") + pause > now) throw RequestError(requestedTooRecently);
    // Replacing the row closes the previous request. Lives that were sent for it can still be
    // claimed, because `Describe` lists them whatever request they belong to.
    database.Run("INSERT OR REPLACE INTO life_requests VALUES(?, ?)", {request.player, now});
    // `value()` relies on the row written above, which is recent enough to count as open.
    return Value::Map{{"nextRequest", ToIso(now + pause)},
                      {"request", DescribeRequest(request.player, request.player).value()}};
}

Response Gifts::Help(const Request& request) {
    const std::string &giver = request.player, &taker = request.parts[0];
    const std::string team = teams.TeamOf(giver);
    // The check for an empty team is needed because two players without a team would otherwise
    // pass as members of the same one.
    if (team.empty() || taker == giver || teams.TeamOf(taker) != team) throw RequestError(notTeamMates);
    // Lives that simulated members would have sent by now must be stored first, because they count
    // towards the limit below.
    CatchUp(team);
    const auto open = DescribeRequest(taker, giver);
    if (!open) throw RequestError(noLivesRequest);
    // A second life for the same request would also violate the primary key of `lives`, which this
    // check turns into a proper reply.
    if (Fields(*open).Flag("helped")) throw RequestError(hasHelped);
    if (Fields(*open).Integer("helpCount") >= livesPerRequest) throw RequestError(othersHelped);
    if (HelpsInThisHour(giver) >= simulation.Rules().helpsPerHour) throw RequestError(helpLimitReached);
    // The request's time is copied from its row, which ties the life to this request. `rival IS
    // NOT NULL` yields 1 for a simulated taker, whose gift thus counts as claimed at once, and 0
    // for a real one.
    database.Run(
        "INSERT INTO lives(giver, taker, requested, gifted, claimed) SELECT ?, player, requested, ?, rival IS NOT NULL "
        "FROM life_requests JOIN players ON id = player WHERE player = ?",
        {giver, Now(), taker});
    return {};
}

// A gift has no id of its own. The client sends back the giver and the time from `gifters`, so
// `IsoColumn` and `FromIso` must agree to the second. No changed row means that there is no such
// gift, and a repeated claim just renews the time in `claimed`.
Response Gifts::Claim(const Request& request) {
    const Fields& body = request.Json();
    // Accept gifts that were already claimed, because a client that didn't get the reply claims them again.
    if (!database.Run("UPDATE lives SET claimed = ? WHERE giver = ? AND taker = ? AND gifted = ?",
                      {Now(), body.Text("gifterId"), request.player, FromIso(body.Text("gifted", longestTime))}))
        throw RequestError(noGift);
    return {};
}

Value::Map Gifts::Describe(const std::string& player, const std::string& team) {
    const std::int64_t now = Now();
    const GameRules rules = simulation.Rules();
    // `CatchUp` only looks at open requests, but the player may return later.
    const auto last = database.Row("SELECT player, requested, 1 AS real FROM life_requests WHERE player = ?", {player});
    // `<=` complements the `>` in `CatchUp`, so a request that is exactly a day old is handled
    // here. The lives are stored with the times at which they were due, even if nobody looked at
    // the team then.
    if (last && last->Integer("requested") <= now - requestStaysOpen) SendFromRivals(*last, team, now);
    Value::List gifters, requesters;
    // The outer join keeps gifts whose giver no longer exists. Their name is empty.
    for (const Fields& gift :
         database.Rows("SELECT giver AS id, IFNULL(name, '') AS name, seasonPass, " + IsoColumn("gifted") +
                           " AS gifted FROM lives LEFT JOIN players ON id = giver "
                           "WHERE taker = ? AND NOT claimed ORDER BY lives.gifted, giver LIMIT ?",
                       {player, listedGifts}))
        gifters.push_back(gift.All());
    // This includes the player's own request. Requests that are no longer open yield `nullopt` and
    // are skipped.
    for (const Fields& row :
         database.Rows("SELECT player FROM members CROSS JOIN life_requests USING(player) WHERE team "
                       "= ? ORDER BY requested, player",
                       {team}))
        if (auto request = DescribeRequest(row.Text("player"), player)) requesters.push_back(std::move(*request));
    // `nextRequest` is the current time for a player who has never asked, and may be in the past
    // for others. `helpResets` is the next full hour: 7500 seconds / 3600 is 2, so it is 3 * 3600
    // = 10800.
    return {{"nextRequest", ToIso(last ? last->Integer("requested") + rules.secondsBetweenRequests : now)},
            {"helpResets", ToIso((now / hour + 1) * hour)},
            {"helpCount", HelpsInThisHour(player)},
            {"gifters", gifters},
            {"requesters", requesters},
            {"maxRequestHelpCount", livesPerRequest}};
}

std::optional<Value::Map> Gifts::DescribeRequest(const std::string& requester, const std::string& reader) const {
    // Lives count only if their `requested` equals that of the current request, so those sent for
    // earlier ones don't use up its limit.
    const auto row = database.Row(
        "SELECT id, name, seasonPass, " + IsoColumn("requested") +
            " AS requested, "
            "(SELECT COUNT(*) FROM lives WHERE taker = id AND lives.requested = life_requests.requested) AS helpCount, "
            "EXISTS(SELECT 1 FROM lives WHERE taker = id AND lives.requested = life_requests.requested AND giver = ?) "
            "AS helped FROM life_requests JOIN players ON id = player "
            "WHERE id = ? AND life_requests.requested > ?",
        {reader, requester, Now() - requestStaysOpen});
    if (!row) return std::nullopt;
    Value::Map request = row->All();
    // SQLite returns the result of `EXISTS` as a number, which is replaced by a flag here.
    request.Set("helped", row->Flag("helped"));
    return request;
}

// Counts by the hours of the clock instead of the last 60 minutes: lives sent at 10:59 no longer
// count at 11:00. `COUNT` yields a row even if there are no lives, so the result can be
// dereferenced.
std::int64_t Gifts::HelpsInThisHour(const std::string& player) const {
    return database
        .Row("SELECT COUNT(*) AS helps FROM lives WHERE giver = ? AND gifted BETWEEN ? AND ?",
             {player, Now() / hour * hour, Now()})
        ->Integer("helps");
}

// Works in three steps: delete old claims of all teams, update the requests of simulated members,
// then let simulated members reply to each open request of the team.
void Gifts::CatchUp(const std::string& team) {
    const std::int64_t now = Now();
    // Write only what has changed, so that most requests only read from the database.
    const std::string outdated = "(claimed = 1 AND gifted < ?) OR claimed BETWEEN 2 AND ?";
    // These are in the order of the placeholders in `outdated`. Unclaimed gifts have 0 in
    // `claimed`, which matches neither half of the condition.
    const std::vector<Value> limits{now - untimedClaimsStoredFor, now - claimsStoredFor};
    if (database.Row("SELECT 1 AS one FROM lives WHERE " + outdated + " LIMIT 1", limits))
        database.DeleteSome("lives", outdated, limits);
    for (const Fields& member :
         database.Rows("SELECT player, rival, joined, IFNULL(requested, 0) AS known FROM members "
                       "CROSS JOIN players ON id = player LEFT JOIN life_requests USING(player) "
                       "WHERE team = ? AND rival IS NOT NULL",
                       {team})) {
        const std::int64_t asked = Rival(static_cast<int>(member.Integer("rival"))).LastLivesRequest(now);
        // Requests from before the member joined are ignored. `known` is 0 if there is no row yet,
        // so the first request is stored too.
        if (asked >= member.Integer("joined") && asked != member.Integer("known"))
            database.Run("INSERT OR REPLACE INTO life_requests VALUES(?, ?)", {member.Text("player"), asked});
    }
    // This query must follow the loop above, so that requests which were just stored get replies
    // in the same call.
    for (const Fields& request : database.Rows(
             "SELECT player, requested, rival IS NULL AS real FROM members CROSS JOIN life_requests USING(player) "
             "JOIN players ON id = player WHERE team = ? AND requested > ?",
             {team, now - requestStaysOpen}))
        SendFromRivals(request, team, now);
}

// Decides anew at each call which members help and when. The draws depend on the member and the
// time of the request but not on `now`, so no plan needs to be stored, and a gift that isn't due
// yet is simply left to a later call.
void Gifts::SendFromRivals(const Fields& request, const std::string& team, std::int64_t now) {
    const std::string taker = request.Text("player");
    const std::int64_t requested = request.Integer("requested");
    // Sorted, so that the earliest gifts get the places that are left. Several members may have
    // the same time, which a plain map would reduce to one.
    std::multimap<std::int64_t, std::string> gifts;  // by time
    // Members who have already helped with this request are excluded, because the function runs
    // again at each reading.
    for (const Fields& member : database.Rows(
             "SELECT player, rival, EXISTS(SELECT 1 FROM lives WHERE giver = ? AND taker = player AND gifted > ?) "
             "AS owesOne, joined FROM members CROSS JOIN players ON id = player "
             "WHERE team = ? AND rival IS NOT NULL AND player <> ? "
             "AND player NOT IN (SELECT giver FROM lives WHERE taker = ? AND requested = ?)",
             {taker, requested - returnsFavoursFor, team, taker, taker, requested})) {
        const std::int64_t rival = member.Integer("rival");
        const bool owesOne = member.Flag("owesOne");
        // Draws of 0 to 59 help, and 60 to 99 don't. A member who owes a life skips the draw.
        if (!owesOne && Draw("helps", rival, requested, 100) >= helpfulPercent) continue;
        const std::int64_t within = owesOne ? quick : request.Flag("real") ? soon : late;
        // The founder of a team may ask before anybody else has joined.
        const std::int64_t when = std::max(requested, member.Integer("joined")) + minute +
                                  static_cast<std::int64_t>(Draw("after", rival, requested, within));
        if (when <= now) gifts.emplace(when, member.Text("player"));
    }
    // Lives from real players count as well. If 4 of 5 have been sent and three gifts are due,
    // only the earliest of them is stored.
    std::int64_t sent =
        database.Row("SELECT COUNT(*) AS sent FROM lives WHERE taker = ? AND requested = ?", {taker, requested})
            ->Integer("sent");
    const int most = request.Flag("real") ? livesPerRequest : livesAmongRivals;
    for (const auto& [when, giver] : gifts)
        if (sent < most)
            sent += database.Run("INSERT INTO lives(giver, taker, requested, gifted, claimed) VALUES(?, ?, ?, ?, ?)",
                                 {giver, taker, requested, when, !request.Flag("real")});
}

}  // namespace server
