/*
 * Keeps two tables, the social id that each player has linked and the ids that each player lists
 * as friends, and joins them only when the leaderboard is read. A friend who links an id later
 * therefore appears without a new list. Ids that nobody has linked are turned into simulated
 * players by a draw that gets nothing but the id and constants. The rows come from
 * `Leaderboards::Rows`, and `fbId` is added here afterwards.
 */
#include "server/social/Friends.h"

#include <boost/algorithm/string/trim.hpp>
#include <fmt/core.h>

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "server/simulation/Rival.h"

namespace server {

// 101 to 1000 friends are accepted but handled in the background, and 1001 are refused as a whole.
// `longestId` counts bytes, as `size()` does.
constexpr std::size_t mostFriends = 1000, mostQuickFriends = 100, longestId = 100;
constexpr int faces = 6;
constexpr int mostStandIns = 50;  // for friends who don't play here, because players can invent any number

constexpr Reason notSignedIn{403, "the player isn't signed in with this id"};
constexpr Reason tooManyFriends{400, "too many friends"};
constexpr Reason noPicture{404, "no picture"};

Friends::Friends(Database& database, Router& router, SimulatedPlayers& simulation, const Leaderboards& leaderboards)
    : database(database), leaderboards(leaderboards) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS friends(player TEXT REFERENCES players(id) ON DELETE CASCADE, socialId TEXT, "
        "PRIMARY KEY(player, socialId))");
    database.Run(
        "CREATE TABLE IF NOT EXISTS social_ids(player TEXT PRIMARY KEY REFERENCES players(id) ON DELETE CASCADE, "
        "socialId TEXT NOT NULL)");
    // The leaderboard looks up one social id per friend, while the primary key only finds rows by
    // player.
    database.Run("CREATE INDEX IF NOT EXISTS social_players ON social_ids(socialId)");
    // Delete ids that earlier builds accepted without a sign-in.
    database.Run(
        "DELETE FROM social_ids WHERE NOT EXISTS(SELECT * FROM links WHERE links.player = social_ids.player AND "
        "user = socialId AND provider = 'facebook')");
    router.Add("POST /v1.0/friends/social/link",
               {"Sets the player's id in the social network, which friends use to find each other. Without `id`, the "
                "old id is removed.",
                {notSignedIn}},
               [this](const Request& request) { return Link(request); });
    router.Add("POST /v1.0/friends/social/befriend",
               {"Replaces the list of the player's friends in the social network. The game sends this at each start.",
                {tooManyFriends}},
               [this](const Request& request) { return Befriend(request); });
    router.Add("GET /v1.0/leaderboard/friends",
               {"Returns the player and their friends, sorted by stars. `fbId` is the id of a friend in the social "
                "network. Other leaderboards must not contain it, because strangers read them."},
               [this, &simulation](const Request& request) {
                   simulation.CatchUp();
                   return Leaderboard(request.player);
               });
    // Simulates the address at which the social network serves profile pictures.
    router.AddOpen("GET /ID/picture", {"Returns a player's picture from the social network.", {noPicture}},
                   [](const Request& request) -> Response {
                       // Adding 1 to a draw below `faces` selects one of the files `face_1.png` to
                       // `face_6.png`.
                       const auto face =
                           Content::Read(fmt::format("media/face_{}.png", 1 + Draw(request.parts[0], 0, 0, faces)));
                       if (!face) throw RequestError(noPicture);
                       return WebResponse{.body = *face, .type = "image/png"};
                   });
}

Response Friends::Link(const Request& request) {
    const Fields& body = request.Json();
    // Unlinking returns before the sign-in check, so it also works for a player who has no
    // matching row in `links`.
    if (!body.Has("id")) {
        database.Run("DELETE FROM social_ids WHERE player = ?", {request.player});
        return {};
    }
    const std::string id = boost::trim_copy(body.Text("id", longestId));  // like the names in `links`
    // Accept only the id of the player's own sign-in. Otherwise players could pose as somebody's friend.
    if (!database.Row("SELECT player FROM links WHERE player = ? AND user = ? AND provider = 'facebook'",
                      {request.player, id}))
        throw RequestError(notSignedIn);
    database.Run("INSERT OR REPLACE INTO social_ids VALUES(?, ?)", {request.player, id});
    return {};
}

Response Friends::Befriend(const Request& request) {
    const Fields& body = request.Json();
    const Value::List& ids = body.List("ids");
    // This check comes before the deletion below, so a list that is too long leaves the old one
    // intact.
    if (ids.size() > mostFriends) throw RequestError(tooManyFriends);
    if (ids.size() > mostQuickFriends) request.ContinueInBackground();
    database.Run("DELETE FROM friends WHERE player = ?", {request.player});
    for (const Value& id : ids) {
        const auto* text = id.As<std::string>();
        if (!text || text->size() > longestId) throw JsonError("ids must be short texts");
        // `IGNORE` accepts an id that occurs twice in the list, which would otherwise violate the
        // primary key.
        database.Run("INSERT OR IGNORE INTO friends VALUES(?, ?)", {request.player, *text});
    }
    return {};
}

Value::List Friends::Leaderboard(const std::string& player) const {
    // Two friends may draw the same simulated player. They then share one key, and the row shows
    // the social id that sorts last.
    std::map<std::string, std::string> socialIds;  // by player id
    int standIns = 0;
    // The order decides which unlinked friends come before the limit, so it must not change
    // between calls.
    for (const Fields& row :
         database.Rows("SELECT socialId FROM friends WHERE player = ? ORDER BY socialId", {player})) {
        const std::string socialId = row.Text("socialId");
        const auto real = database.Row("SELECT player FROM social_ids WHERE socialId = ?", {socialId});
        // Only unlinked friends are counted, because `&&` skips the increment for real ones. The
        // 51st unlinked friend is left out, but linked friends after it are still added.
        if (!real && ++standIns > mostStandIns) continue;
        const Rival standIn(static_cast<int>(Draw(socialId, 0, 0, SimulatedPlayers::rivals)));
        socialIds[real ? real->Text("player") : standIn.Id()] = socialId;
    }
    Value::List ids{player};
    for (const auto& [id, socialId] : socialIds) ids.push_back(id);
    // The ids are bound as one JSON text, so the SQL stays the same for any number of friends.
    // Friends without a score or a name get no row.
    Value::List rows = leaderboards.Rows("scores.player IN (SELECT value FROM json_each(?))", {WriteJson(ids)}, -1);
    for (Value& row : rows) {
        auto& fields = *row.As<Value::Map>();
        // The player's own row has no entry here, and so no `fbId`, unless they have listed their
        // own id.
        const auto known = socialIds.find(Fields(fields).Text("uid"));
        if (known != socialIds.end()) fields.Set("fbId", known->second);
    }
    return rows;
}

}  // namespace server
