#include "server/social/Friends.h"

#include <fmt/format.h>

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "server/simulation/Rival.h"

namespace server {

constexpr std::size_t mostFriends = 1000, longestId = 100;
constexpr int faces = 6;

constexpr Reason notSignedIn{403, "only who has signed in there has the id"};
constexpr Reason tooManyFriends{400, "nobody has so many friends"};
constexpr Reason noPicture{404, "no picture"};

Friends::Friends(Database& database, Router& router, SimulatedPlayers& world, const Boards& boards)
    : database(database), boards(boards) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS friends(player TEXT REFERENCES players(id) ON DELETE CASCADE, socialId TEXT, "
        "PRIMARY KEY(player, socialId))");
    database.Run("CREATE INDEX IF NOT EXISTS social_players ON social_ids(socialId)");
    // Earlier builds took any id from anybody.
    database.Run(
        "DELETE FROM social_ids WHERE NOT EXISTS(SELECT * FROM links WHERE links.player = social_ids.player AND "
        "user = socialId AND provider = 'facebook')");
    router.Add("POST /v1.0/friends/social/link",
               {"Tells who the player is in the social network, by which friends find each other; without `id`, that "
                "this is over.",
                {notSignedIn}},
               [this](const Request& request) { return Link(request); });
    router.Add(
        "POST /v1.0/friends/social/befriend",
        {"All of the player's friends there, anew at each start.", {tooManyFriends}},
        [this](const Request& request) { return Befriend(request); }, mostFriends * 2 * longestId);
    router.Add("GET /v1.0/leaderboard/friends", {"The player and their friends, the best first."},
               [this, &world](const Request& request) {
                   world.CatchUp();
                   return Board(request.player);
               });
    // The network's own address of somebody's picture.
    router.AddOpen("GET /ID/picture", {"The face of a friend, as the social network shows it.", {noPicture}},
                   [](const Request& request) -> Response {
                       const auto face =
                           Content::Read(fmt::format("media/face_{}.png", 1 + Draw(request.parts[0], 0, 0, faces)));
                       if (!face) throw RequestError(noPicture);
                       return WebResponse{.body = *face, .type = "image/png"};
                   });
}

Response Friends::Link(const Request& request) {
    const Fields body = request.Json();
    if (!body.Has("id")) {
        database.Run("DELETE FROM social_ids WHERE player = ?", {request.player});
        return {};
    }
    const std::string id = body.Text("id", longestId);
    // Friends would see whoever claims to be somebody.
    if (!database.Row("SELECT player FROM links WHERE player = ? AND user = ? AND provider = 'facebook'",
                      {request.player, id}))
        throw RequestError(notSignedIn);
    database.Run("INSERT OR REPLACE INTO social_ids VALUES(?, ?)", {request.player, id});
    return {};
}

Response Friends::Befriend(const Request& request) {
    const Fields body = request.Json();
    const Value::List& ids = body.List("ids");
    if (ids.size() > mostFriends) throw RequestError(tooManyFriends);
    database.Run("DELETE FROM friends WHERE player = ?", {request.player});
    for (const Value& id : ids) {
        const auto* text = id.As<std::string>();
        if (!text || text->size() > longestId) throw JsonError("ids are short texts");
        database.Run("INSERT OR IGNORE INTO friends VALUES(?, ?)", {request.player, *text});
    }
    return {};
}

Value::List Friends::Board(const std::string& player) const {
    std::map<std::string, std::string> socialIds;  // of each friend
    for (const Fields& row :
         database.Rows("SELECT socialId FROM friends WHERE player = ? ORDER BY socialId", {player})) {
        const std::string socialId = row.Text("socialId");
        const auto real = database.Row("SELECT player FROM social_ids WHERE socialId = ?", {socialId});
        const Rival standIn(static_cast<int>(Draw(socialId, 0, 0, SimulatedPlayers::rivals)));
        socialIds[real ? real->Text("player") : standIn.Id()] = socialId;
    }
    Value::List ids{player};
    for (const auto& [id, socialId] : socialIds) ids.push_back(id);
    Value::List rows = boards.Rows("scores.player IN (SELECT value FROM json_each(?))", {WriteJson(ids)}, -1);
    for (Value& row : rows) {
        auto& fields = *row.As<Value::Map>();
        const auto known = socialIds.find(Fields(fields).Text("uid"));
        if (known != socialIds.end()) fields.Set("fbId", known->second);
    }
    return rows;
}

}  // namespace server
