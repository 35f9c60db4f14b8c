#include "server/Profiles.h"

namespace server {

// In bytes. The profile of a finished game has about a hundredth of this size.
constexpr std::size_t largestProfile = 4 << 20;

constexpr Reason noProfile{404, "no profile yet"};

Profiles::Profiles(Database& database, Router& router) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS profiles(player TEXT PRIMARY KEY REFERENCES players(id) ON DELETE CASCADE, "
        "profile TEXT NOT NULL)");
    router.Add("GET /v1.0/profile", {"Returns the saved game.", {noProfile}},
               [&database](const Request& request) -> Response {
                   const auto row = database.Row("SELECT profile FROM profiles WHERE player = ?", {request.player});
                   if (!row) throw RequestError(noProfile);
                   return row->All();
               });
    router.Add(
        "POST /v1.0/profile", {"Stores the saved game, which is a text that only the game understands."},
        [&database](const Request& request) -> Response {
            database.Run("INSERT OR REPLACE INTO profiles VALUES(?, ?)",
                         {request.player, request.Json().Text("profile")});
            return {};
        },
        largestProfile);
}

}  // namespace server
