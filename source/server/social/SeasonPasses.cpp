#include "server/social/SeasonPasses.h"

#include <fmt/format.h>

#include "server/framework/Time.h"

namespace server {

constexpr std::size_t longestPurchase = 1000;

constexpr Reason noPurchase{400, "no transaction"};
constexpr Reason hasPass{409, "has this season's pass"};

SeasonPasses::SeasonPasses(Database& database, Router& router, Teams& teams, const SimulatedPlayers& world)
    : database(database), world(world) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS passes(purchase TEXT PRIMARY KEY, "  // the store's transaction
        "player TEXT NOT NULL REFERENCES players(id) ON DELETE CASCADE, event TEXT NOT NULL, bought INTEGER NOT NULL)");
    // What a purchase gave to those who were in the buyer's team then; theirs, whoever leaves.
    database.Run(
        "CREATE TABLE IF NOT EXISTS pass_gifts(taker TEXT REFERENCES players(id) ON DELETE CASCADE, "
        "mark INTEGER, event TEXT NOT NULL, bought INTEGER NOT NULL, PRIMARY KEY(taker, mark))");
    database.Run("CREATE INDEX IF NOT EXISTS gift_marks ON pass_gifts(mark)");
    teams.ownTeam.push_back([this](const std::string& player, const std::string& team, Value::Map& answer) {
        answer.Set("battlePassRewards", GiftsFor(player, team));
    });
    teams.replaced.push_back([&database](const std::string& player, const std::string& former) {
        database.Run("UPDATE OR IGNORE pass_gifts SET taker = ? WHERE taker = ?", {player, former});
    });
    router.Add(
        "POST /v1.0/battlepass",
        {"The player has bought the season pass. Wherever others see the name, `seasonPass` then holds the season's "
         "id: `qzp_`, the day on which it began on the Pacific clock, and its days. It is the season that runs when "
         "the request arrives: the month, the week from Sunday on, or the day, for a `Duration` of 30, 7 or 1 in "
         "CORVANE_PASS_CONFIG. The Pacific clock is 8 hours behind UTC all year. All team mates get a gift for it, as "
         "a row of `battlePassRewards` in `GET /v1.0/teams/user`, whose `id` begins with the season's and `#`.",
         {noPurchase, hasPass}},
        [this, &database, &world](const Request& request) -> Response {
            const std::string purchase = request.Json().Text("transactionId", longestPurchase);
            if (purchase.empty()) throw RequestError(noPurchase);
            if (database.Row("SELECT 1 AS one FROM passes WHERE purchase = ?", {purchase})) return {};
            const std::string event = SeasonPass::At(Now(), world.Rules().passDays).id;
            if (database.Row("SELECT 1 AS one FROM passes WHERE player = ? AND event = ?", {request.player, event}))
                throw RequestError(hasPass);
            // A gift is known by its purchase's number, also when the buyer has gone: none is given again.
            database.Run(
                "INSERT INTO passes(rowid, purchase, player, event, bought) SELECT 1 + MAX("
                "(SELECT IFNULL(MAX(rowid), 0) FROM passes), (SELECT IFNULL(MAX(mark), 0) FROM pass_gifts)), ?, "
                "?, ?, ?",
                {purchase, request.player, event, Now()});
            database.Run("UPDATE players SET seasonPass = ? WHERE id = ?", {event, request.player});
            Give(purchase);
            return {};
        });
}

void SeasonPasses::Give(const std::string& purchase) {
    database.Run(
        "INSERT OR IGNORE INTO pass_gifts SELECT other.player, passes.rowid, event, bought FROM passes "
        "JOIN members AS buyer ON buyer.player = passes.player "
        "JOIN members AS other ON other.team = buyer.team AND other.player <> passes.player AND other.joined <= bought "
        "WHERE purchase = ?",
        {purchase});
}

// From real players what was given; from simulated ones of the team what they bought since the player joined it.
Value::List SeasonPasses::GiftsFor(const std::string& player, const std::string& team) const {
    const std::int64_t now = Now();
    const SeasonPass pass = SeasonPass::At(now, world.Rules().passDays);
    const std::int64_t joined =
        database.Row("SELECT joined FROM members WHERE player = ?", {player})->Integer("joined");
    Value::List gifts;
    const auto add = [&gifts, &pass](const std::string& mark, const std::string& name, std::int64_t when) {
        gifts.push_back(Value::Map{{"id", pass.id + "#" + mark}, {"name", name}, {"createdAt", ToIso(when)}});
    };
    for (const Fields& row : database.Rows(
             "SELECT mark, IFNULL(name, '') AS name, pass_gifts.bought FROM pass_gifts LEFT JOIN passes "
             "ON passes.rowid = mark LEFT JOIN players ON id = player WHERE taker = ? AND pass_gifts.event = ? "
             "ORDER BY pass_gifts.bought",
             {player, pass.id}))
        add(std::to_string(row.Integer("mark")), row.Text("name"), row.Integer("bought"));
    for (const Fields& row : database.Rows(
             "SELECT rival, name FROM members CROSS JOIN players ON player = id WHERE team = ? AND rival IS NOT NULL",
             {team})) {
        const auto rival = static_cast<int>(row.Integer("rival"));
        const auto bought = pass.BoughtBy(rival);
        if (bought && *bought <= now && *bought >= joined) add(fmt::format("r{}", rival), row.Text("name"), *bought);
    }
    return gifts;
}

}  // namespace server
