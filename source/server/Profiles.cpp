/*
 * Keeps one saved game per player in the database, and offers a route to read it and one to store
 * it. Both look up the stored row through `FindProfile`. Storing then passes two checks before it
 * writes: whether the request may replace the stored copy, and whether the disk has room for the
 * new one. The routes hold references to the database and the accounts, which must outlive them.
 */
#include "server/Profiles.h"

#include <algorithm>

#include "engine/core/Digest.h"
#include "server/framework/DiskSpace.h"

namespace server {

// While the disk is nearly full, a profile can only grow up to this size. That of a finished game has about 40 KB.
constexpr std::size_t largestOnFullDisk = 64 << 10;

constexpr Reason noProfile{404, "no profile yet"};
constexpr Reason isNewer{412, "another device has stored a newer one"};

std::optional<Fields> FindProfile(Database& database, const Request& request) {
    auto row = database.Row("SELECT profile FROM profiles WHERE player = ?", {request.player});
    // The size of the stored text decides, even when storing, because `MayReplace` has to hash
    // that text.
    if (row && row->Text("profile").size() > largestQuickBody) request.ContinueInBackground();
    return row;
}

// True unless the header If-Match lists other copies than the stored one.
bool MayReplace(const std::string& profile, const Request& request) {
    // The quotation marks are part of the search, so only a complete digest in the list matches. A
    // header without any digest permits no replacement.
    const auto copies = request.headers.find("if-match");
    return copies == request.headers.end() ||
           copies->second.find('"' + engine::Sha1(profile) + '"') != std::string::npos;
}

Profiles::Profiles(Database& database, Router& router, Accounts& accounts,
                   std::function<bool(double reserves)> isDiskFull) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS profiles(player TEXT PRIMARY KEY REFERENCES players(id) ON DELETE CASCADE, "
        "profile TEXT NOT NULL)");
    database.Run("DROP INDEX IF EXISTS large_profiles");  // of earlier builds
    router.Add("GET /v1.0/profile", {"Returns the saved game.", {noProfile}},
               [&database](const Request& request) -> Response {
                   const auto row = FindProfile(database, request);
                   if (!row) throw RequestError(noProfile);
                   return row->All();
               });
    router.Add(
        "POST /v1.0/profile",
        {"Stores the saved game, which is a text that only the game understands. A header `If-Match` lists the copies "
         "that it may replace, each as the SHA-1 digest of its text, in hexadecimal and in quotation marks. Without "
         "this header, or if there is no profile yet, store it in any case.",
         {isNewer, diskFull}},
        [&database, &accounts, isDiskFull = std::move(isDiskFull)](const Request& request) -> Response {
            const std::string profile = request.Json().Text("profile");
            const auto stored = FindProfile(database, request);
            if (stored && !MayReplace(stored->Text("profile"), request)) throw RequestError(isNewer);
            // On a nearly full disk, a stored game of 40,000 bytes may grow to 65,536, and one of
            // 100,000 may not grow at all. `!stored` must come first, because the next condition
            // reads the row.
            if (isDiskFull(1) &&
                (!stored || profile.size() > std::max(stored->Text("profile").size(), largestOnFullDisk) ||
                 (isDiskFull(0.5) && accounts.IsGuest(request.player))))
                throw RequestError(diskFull);
            // The player is the primary key, so this replaces the old row instead of adding a
            // second one.
            database.Run("INSERT OR REPLACE INTO profiles VALUES(?, ?)", {request.player, profile});
            return {};
        });
}

}  // namespace server
