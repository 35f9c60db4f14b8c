/*
 * Records purchases of the season's pass and turns them into gifts for the buyer's team mates. A
 * post stores the purchase under the event that runs now and marks the player with that event. The
 * hook in `ownTeam` works the gifts out afresh from these rows, the reader's joining time and the
 * computed purchases of simulated players, so no gift is stored itself.
 */
#include "services/social/SeasonPasses.h"

#include "services/frame/Time.h"

namespace services {
namespace {

constexpr std::size_t longestPurchase = 1000;

}  // namespace

SeasonPasses::SeasonPasses(Store& store, Router& router, Teams& teams, const World& world)
    : store(store), world(world) {
    store.Run(
        "CREATE TABLE IF NOT EXISTS passes(purchase TEXT PRIMARY KEY, "  // the store's transaction
        "player TEXT NOT NULL REFERENCES players(id) ON DELETE CASCADE, event TEXT NOT NULL, bought INTEGER NOT NULL)");
    teams.ownTeam.push_back([this](const std::string& player, const std::string& team, Value::Map& answer) {
        answer.Set("battlePassRewards", GiftsFor(player, team));
    });
    router.Add("POST /v1.0/battlepass", [&store, &world](const Request& request) -> Answer {
        const std::string purchase = request.Json().Text("transactionId", longestPurchase);
        if (purchase.empty()) throw Refusal(400, "no transaction");
        const std::string event = SeasonPass::At(Now(), world.Rules().passDays).id;
        // `purchase` is the primary key, so a transaction that is reported twice adds no second
        // row and thus no second gift.
        if (store.Run("INSERT OR IGNORE INTO passes VALUES(?, ?, ?, ?)", {purchase, request.player, event, Now()}))
            store.Run("UPDATE players SET seasonPass = ? WHERE id = ?", {event, request.player});
        return {};
    });
}

// From the others of the team, since the player joined it.
Value::List SeasonPasses::GiftsFor(const std::string& player, const std::string& team) const {
    const std::int64_t now = Now();
    const SeasonPass pass = SeasonPass::At(now, world.Rules().passDays);
    const std::int64_t joined = store.Row("SELECT joined FROM members WHERE player = ?", {player})->Whole("joined");
    Value::List gifts;
    const auto add = [&gifts, &pass](const std::string& mark, const std::string& name, std::int64_t when) {
        // A real purchase with rowid 7 ends in `#7`, rival 7 in `#r7`, so the two kinds can't
        // share an id.
        gifts.push_back(Value::Map{{"id", pass.id + "#" + mark}, {"name", name}, {"createdAt", ToIso(when)}});
    };
    // Buyers are found through their present team: if one leaves, the gift leaves the list too.
    for (const Fields& row :
         store.Rows("SELECT passes.rowid AS mark, name, bought FROM passes JOIN players ON id = player "
                    "JOIN members USING(player) WHERE team = ? AND player <> ? AND event = ? AND bought >= ? "
                    "ORDER BY bought",
                    {team, player, pass.id, joined}))
        add(std::to_string(row.Whole("mark")), row.Text("name"), row.Whole("bought"));
    for (const Fields& row :
         store.Rows("SELECT rival, name FROM players JOIN members ON player = id WHERE team = ? AND rival IS NOT NULL",
                    {team})) {
        const auto rival = static_cast<int>(row.Whole("rival"));
        const auto bought = pass.BoughtBy(rival);
        // A computed purchase may lie ahead. One at 500 appears once `now` reaches 500, and not
        // for a player who joined at 600.
        if (bought && *bought <= now && *bought >= joined) add(fmt::format("r{}", rival), row.Text("name"), *bought);
    }
    return gifts;
}

}  // namespace services
