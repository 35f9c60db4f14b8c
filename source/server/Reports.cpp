#include "server/Reports.h"

#include <fstream>
#include <map>
#include <sys/statvfs.h>

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "server/framework/Tokens.h"

namespace server {
namespace {

// Games send about 128 KB at a time, or up to four times as much if an event is long.
constexpr std::size_t largestChunk = 1 << 20;
// A chunk comes from one installation, and rarely contains more than two accounts.
constexpr std::size_t mostOrigins = 20;
constexpr const char* nobody = "nobody";
// The space that reports leave free on the disk, so that games can still be saved: this many bytes, or a tenth of a
// smaller disk.
constexpr std::uintmax_t mostReservedBytes = 1 << 30;

constexpr Reason damaged{400, "the checksum of the chunk is wrong"};
constexpr Reason mixed{400, "the chunk contains too many accounts or installations"};
constexpr Reason diskFull{507, "the disk is nearly full"};

bool IsNearlyFull(const std::filesystem::path& folder) {
    struct statvfs disk {};
    if (statvfs(folder.c_str(), &disk) != 0) return false;
    const std::uintmax_t reserved = std::min(mostReservedBytes, disk.f_blocks * disk.f_frsize / 10);
    // Many small reports can also use up the number of files.
    return disk.f_bavail * disk.f_frsize < reserved || disk.f_favail < disk.f_files / 100;
}

void Append(const std::filesystem::path& path, const std::string& line) {
    std::ofstream file(path, std::ios::app);
    const auto oldSize = std::filesystem::file_size(path);
    file << line << std::flush;
    if (file) return;
    file.close();
    std::filesystem::resize_file(path, oldSize);  // remove an incomplete line, which would damage the next one
    throw Exception("Can't write the reports");
}

std::string CoreOf(const Value& event, const char* name) {
    const auto* map = event.As<Value::Map>();
    const Value* core = map ? map->Find("core") : nullptr;
    const Value* found = core && core->As<Value::Map>() ? core->As<Value::Map>()->Find(name) : nullptr;
    return found && found->As<std::string>() ? *found->As<std::string>() : "";
}

struct Origin {
    std::string account, installation;
    auto operator<=>(const Origin&) const = default;
};
using Lists = std::map<Origin, Value::List>;

Lists GroupByOrigin(const std::string& chunk) {
    Lists lists;
    for (const Value& event : Fields(ParseObject(chunk)).List("events"))
        lists[{CoreOf(event, "backend_id"), CoreOf(event, "user_id")}].push_back(event);
    return lists;
}

// Clients choose their ids, so hash them before using them as file names.
std::string FolderOf(const std::string& account) { return account.empty() ? nobody : Digest(account); }

// The folder that marks a deleted account. Later reports for the account are ignored, because a device that was offline
// may still send old ones.
std::filesystem::path DeletionMarker(const std::filesystem::path& accounts, const std::string& account) {
    return accounts.parent_path() / "deleted" / FolderOf(account);
}

void Store(const std::filesystem::path& accounts, const Lists& lists, std::uintmax_t mostBytes) {
    for (const auto& [origin, events] : lists) {
        if (std::filesystem::exists(DeletionMarker(accounts, origin.account))) continue;
        const std::filesystem::path folder = accounts / FolderOf(origin.account);
        std::filesystem::create_directories(folder);
        const std::filesystem::path file = folder / (Digest(origin.installation) + ".jsonl");
        if (std::filesystem::exists(file) && std::filesystem::file_size(file) > mostBytes)
            std::filesystem::remove(file);
        Append(file, WriteJson(Value::Map{{"events", events}}) + "\n");
    }
}

}  // namespace

Reports::Reports(const std::filesystem::path& folder, Router& router, std::uintmax_t mostBytes)
    : accounts(folder / "accounts") {
    std::filesystem::create_directories(folder);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all);  // reports contain personal data
    const auto store = [this, mostBytes](const Request& request) -> Response {
        if (IsNearlyFull(accounts.parent_path())) throw RequestError(diskFull);
        const auto digest = request.headers.find("content-md5");
        if (digest != request.headers.end() && digest->second != engine::Md5Text(request.body))
            throw RequestError(damaged);
        const Lists lists = GroupByOrigin(request.body);
        if (lists.size() > mostOrigins) throw RequestError(mixed);
        const std::lock_guard guard(lock);
        Store(accounts, lists, mostBytes);
        return {};
    };
    router.AddWithoutDatabase(
        "POST /v1.0/analytics/send",
        {"Stores analytics events. In the `core` of each event, `backend_id` is the player's id, and "
         "`user_id` is the id of the installation. The body is compressed with gzip if a header `Content-Encoding` "
         "says so. A header `Content-Md5` has the MD5 digest of the uncompressed body, in Base64.",
         {damaged, mixed, diskFull}},
        store, largestChunk);
    router.AddWithoutDatabase(
        "POST /v1.0/analytics/blob",
        {"Like `POST /v1.0/analytics/send`, but for events that are sent after the game was closed.",
         {damaged, mixed, diskFull}},
        store, largestChunk);
}

void Reports::Forget(const std::string& player) {
    const std::filesystem::path own = accounts / FolderOf(player);
    const std::lock_guard guard(lock);
    std::filesystem::create_directories(DeletionMarker(accounts, player));
    if (!std::filesystem::exists(own)) return;
    for (const auto& installation : std::filesystem::directory_iterator(own))
        std::filesystem::remove(accounts / nobody / installation.path().filename());
    std::filesystem::remove_all(own);
}

}  // namespace server
