#include "server/Profiles.h"

#include <algorithm>

#include "engine/core/Digest.h"
#include "server/framework/DiskSpace.h"

namespace server {

// In bytes. The profile of a finished game has about 40 KB. 1,500 purchases add 600 KB, or 1 MB if all are large packs.
constexpr std::size_t largestProfile = 2 << 20;
// While the disk is nearly full, a profile can only grow up to this size.
constexpr std::size_t largestOnFullDisk = 64 << 10;

constexpr Reason noProfile{404, "no profile yet"};
constexpr Reason isNewer{412, "another device has stored a newer one"};

// Reading a large profile would delay other requests.
void HandleLargeOnesInBackground(Database& database, const Request& request) {
    constexpr const char* find =
        "SELECT 1 AS one FROM profiles INDEXED BY large_profiles WHERE player = ? AND length(profile) > 65536";
    if (!request.isInBackground && database.Row(find, {request.player}))
        throw TakesLong{.player = request.player, .isLarge = true};
}

// True unless the header If-Match lists other copies than the stored one.
bool MayReplace(const std::string& profile, const Request& request) {
    const auto copies = request.headers.find("if-match");
    return copies == request.headers.end() ||
           copies->second.find('"' + engine::Sha1(profile) + '"') != std::string::npos;
}

Profiles::Profiles(Database& database, Router& router, Accounts& accounts,
                   std::function<bool(double reserves)> isDiskFull) {
    database.Run(
        "CREATE TABLE IF NOT EXISTS profiles(player TEXT PRIMARY KEY REFERENCES players(id) ON DELETE CASCADE, "
        "profile TEXT NOT NULL)");
    database.Run("CREATE INDEX IF NOT EXISTS large_profiles ON profiles(player) WHERE length(profile) > 65536");
    router.Add("GET /v1.0/profile", {"Returns the saved game.", {noProfile}},
               [&database](const Request& request) -> Response {
                   HandleLargeOnesInBackground(database, request);
                   const auto row = database.Row("SELECT profile FROM profiles WHERE player = ?", {request.player});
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
            HandleLargeOnesInBackground(database, request);
            const std::string profile = request.Json().Text("profile");
            const auto stored = database.Row("SELECT profile FROM profiles WHERE player = ?", {request.player});
            if (stored && !MayReplace(stored->Text("profile"), request)) throw RequestError(isNewer);
            if (isDiskFull(1) &&
                (!stored || profile.size() > std::max(stored->Text("profile").size(), largestOnFullDisk) ||
                 (isDiskFull(0.5) && accounts.IsGuest(request.player))))
                throw RequestError(diskFull);
            database.Run("INSERT OR REPLACE INTO profiles VALUES(?, ?)", {request.player, profile});
            return {};
        },
        largestProfile);
}

}  // namespace server
