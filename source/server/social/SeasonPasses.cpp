/*
 * Records purchases of the season pass and gives each teammate of the buyer a gift. A purchase
 * becomes a row of `passes`, then the buyer's `seasonPass`, and finally the rows of `pass_gifts`,
 * which are derived from the first and so must come after it. The row id of the purchase is the
 * gift's `mark` and becomes part of the id that the game sees. Gifts are listed when a player
 * reads their own team, and only those of the season that is running.
 */
#include "server/social/SeasonPasses.h"

#include <algorithm>
#include <chrono>
#include <fmt/core.h>

#include "server/framework/Time.h"

namespace server {

constexpr std::size_t longestPurchase = 1000;
constexpr int mostGifts = 100;  // a team has fewer members

constexpr Reason noPurchase{400, "no transaction id"};
constexpr Reason hasPass{409, "already has this season's pass"};

// Returns the id of the season pass that is on sale. Days begin at midnight in UTC-8. The game computes the same id.
std::string CurrentSeason(int passDays) {
    using namespace std::chrono;
    constexpr hours pacific(-8);
    // At 05:00 UTC on the first of a month it is 21:00 on the day before in UTC-8, so the old
    // season still runs.
    sys_days first = floor<days>(sys_seconds(seconds(Now())) + pacific);
    // Goes back to the first of the month: 16 days on the 17th, and none on the 1st.
    if (passDays == 30) first -= days(static_cast<unsigned>(year_month_day(first).day()) - 1);
    // The difference of two weekdays is 0 to 6, so this goes back 3 days on a Wednesday and none
    // on a Sunday. With a length of one day, neither line applies and the season begins on the day
    // itself.
    if (passDays == 7) first -= weekday(first) - Sunday;
    const year_month_day date(first);
    return fmt::format("qzp_{:04}_{:02}_{:02}_{}", static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                       static_cast<unsigned>(date.day()), passDays);
}

SeasonPasses::SeasonPasses(Database& database, Router& router, Teams& teams, const SimulatedPlayers& simulation)
    : database(database), simulation(simulation) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS passes(purchase TEXT PRIMARY KEY, "  // the store's transaction id
        "player TEXT NOT NULL REFERENCES players(id) ON DELETE CASCADE, event TEXT NOT NULL, bought INTEGER NOT NULL)");
    database.Run("CREATE INDEX IF NOT EXISTS buyers ON passes(player)");
    // Gifts to the teammates of a buyer. Players keep them, even if they or the buyer leave the team.
    database.Run(
        "CREATE TABLE IF NOT EXISTS pass_gifts(taker TEXT REFERENCES players(id) ON DELETE CASCADE, "
        "mark INTEGER, event TEXT NOT NULL, bought INTEGER NOT NULL, PRIMARY KEY(taker, mark))");
    // Lets a new purchase find the highest `mark` quickly.
    database.Run("CREATE INDEX IF NOT EXISTS gift_marks ON pass_gifts(mark)");
    // Matches the filter and the order of the query in `GiftsFor`.
    database.Run("CREATE INDEX IF NOT EXISTS latest_gifts ON pass_gifts(taker, event, bought, mark)");
    // Earlier builds let simulated players buy the pass.
    database.Run("UPDATE players SET seasonPass = NULL WHERE rival >= 0 AND seasonPass IS NOT NULL");
    teams.extendOwnTeam.push_back([this](const std::string& player, const std::string&, Value::Map& response) {
        response.Set("battlePassRewards", GiftsFor(player));
    });
    teams.onAccountReplaced.push_back([&database](const std::string& player, const std::string& former) {
        database.ReplaceSome("pass_gifts", "taker", former, player);
        // `seasonPass` is only set again if purchases were moved. It then names the latest
        // purchase of both accounts.
        if (database.ReplaceSome("passes", "player", former, player))
            database.Run(
                "UPDATE players SET seasonPass = (SELECT event FROM passes WHERE player = id ORDER BY bought DESC "
                "LIMIT 1) WHERE id = ?",
                {player});
    });
    router.Add(
        "POST /v1.0/battlepass",
        {"The player has bought the season pass. From then on, `seasonPass` next to the player's name contains the "
         "season's id: `qzp_`, the day on which the season began, and its length in days.\n\nUse the season that is "
         "running when the request arrives. It is a month, a week from Sunday on, or a day, if `Duration` in "
         "CORVANE_PASS_CONFIG is 30, 7 or 1. Days begin at midnight in UTC-8 all year.\n\nAll teammates get a gift, "
         "which is a row of `battlePassRewards` in `GET /v1.0/teams/user`. Its `id` begins with the season's id and "
         "`#`.",
         {noPurchase, hasPass}},
        [this, &database, &simulation](const Request& request) -> Response {
            const std::string purchase = request.Json().Text("transactionId", longestPurchase);
            if (purchase.empty()) throw RequestError(noPurchase);
            // A purchase that is already stored gets a normal reply and changes nothing. This must
            // precede the check for the season's pass, or a client that repeats its request would
            // get an error for its own purchase.
            if (database.Row("SELECT 1 AS one FROM passes WHERE purchase = ?", {purchase})) return {};
            const std::string event = CurrentSeason(simulation.Rules().passDays);
            if (database.Row("SELECT 1 AS one FROM passes WHERE player = ? AND event = ?", {request.player, event}))
                throw RequestError(hasPass);
            // Gifts are identified by the purchase's row id. Never use one again, even if the buyer was deleted,
            // because the game ignores gifts that it has seen before.
            database.Run(
                "INSERT INTO passes(rowid, purchase, player, event, bought) SELECT 1 + MAX("
                "(SELECT IFNULL(MAX(rowid), 0) FROM passes), (SELECT IFNULL(MAX(mark), 0) FROM pass_gifts)), ?, "
                "?, ?, ?",
                {purchase, request.player, event, Now()});
            database.Run("UPDATE players SET seasonPass = ? WHERE id = ?", {event, request.player});
            // Reads the purchase back from `passes`, so the row must have been inserted by now.
            Give(purchase);
            return {};
        });
}

// Joins the members table twice, first to find the buyer's team and then everybody else in it. A
// buyer without a team gives nothing, and neither do players who joined after the purchase get a
// gift. Season and time are copied, so that the gift doesn't depend on the row in `passes` later
// on.
void SeasonPasses::Give(const std::string& purchase) {
    database.Run(
        "INSERT OR IGNORE INTO pass_gifts SELECT other.player, passes.rowid, event, bought FROM passes "
        "JOIN members AS buyer ON buyer.player = passes.player "
        "JOIN members AS other ON other.team = buyer.team AND other.player <> passes.player AND other.joined <= bought "
        "WHERE purchase = ?",
        {purchase});
}

Value::List SeasonPasses::GiftsFor(const std::string& player) const {
    const std::string season = CurrentSeason(simulation.Rules().passDays);
    Value::List gifts;
    // The outer joins keep gifts whose buyer has been deleted, with an empty name. The newest come
    // first here so that the limit cuts off the oldest. `mark` settles the order of purchases made
    // in the same second.
    for (const Fields& row : database.Rows(
             "SELECT mark, IFNULL(name, '') AS name, pass_gifts.bought FROM pass_gifts LEFT JOIN passes "
             "ON passes.rowid = mark LEFT JOIN players ON id = player WHERE taker = ? AND pass_gifts.event = ? "
             "ORDER BY pass_gifts.bought DESC, mark DESC LIMIT ?",
             {player, season, mostGifts}))
        gifts.push_back(Value::Map{{"id", fmt::format("{}#{}", season, row.Integer("mark"))},
                                   {"name", row.Text("name")},
                                   {"createdAt", ToIso(row.Integer("bought"))}});
    std::ranges::reverse(gifts);  // the oldest first
    return gifts;
}

}  // namespace server
