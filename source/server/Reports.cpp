#include "server/Reports.h"

#include <algorithm>
#include <fmt/core.h>
#include <fstream>
#include <map>
#include <set>

#include "engine/core/Digest.h"
#include "engine/core/Guid.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "server/framework/DiskSpace.h"
#include "server/framework/Time.h"
#include "server/framework/Tokens.h"

namespace server {
namespace {

// Games send about 128 KB at a time, or up to four times as much if an event is long.
constexpr std::size_t largestChunk = 1 << 20;
// A chunk comes from one installation, and rarely contains more than two accounts.
constexpr std::size_t mostOrigins = 20;
// Of an account in a month. Reports of further installations share a file, because strangers can invent any number, and
// deleting the account would delay all others.
constexpr std::ptrdiff_t mostInstallations = 20;
constexpr const char *nobody = "nobody", *fileType = ".jsonl";
constexpr const char* allMonths = "accounts";
// Contains a folder for each deleted account. A device that was offline may still send its events.
constexpr const char* deletedAccounts = "deleted";
constexpr std::uintmax_t largestOwnFile = 8 << 20;  // of a game's own server

constexpr Reason damaged{400, "the checksum of the chunk is wrong"};
constexpr Reason mixed{400, "the chunk contains too many accounts or installations"};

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

std::filesystem::path FileOf(const std::string& installation, const std::filesystem::path& account) {
    const std::filesystem::path own = account / (Digest(installation) + fileType);
    if (account.filename() == nobody || std::filesystem::exists(own) ||
        std::ranges::distance(std::filesystem::directory_iterator(account)) < mostInstallations)
        return own;
    return account / (account.filename().string() + fileType);  // no installation has this name
}

void Store(const std::filesystem::path& folder, const Lists& lists, bool isShared) {
    const std::string month = isShared ? ToIso(Now()).substr(0, std::size("2026-03") - 1) : allMonths;
    for (const auto& [origin, events] : lists) {
        const std::string account = FolderOf(origin.account);
        if (std::filesystem::exists(folder / deletedAccounts / account)) continue;
        std::filesystem::create_directories(folder / month / account);
        const std::filesystem::path file = FileOf(origin.installation, folder / month / account);
        if (!isShared && std::filesystem::exists(file) && std::filesystem::file_size(file) > largestOwnFile)
            std::filesystem::remove(file);
        Append(file, WriteJson(Value::Map{{"events", events}}) + "\n");
    }
}

// Earlier builds moved the events of guests who changed to an older account to "nobody-INSTALLATION/GUEST.jsonl". Keep
// them with the other events of the installation, so that they are deleted together with that account.
void CollectMovedEvents(const std::filesystem::path& reports) {
    const std::filesystem::path leftGuests = reports / "left";
    if (!std::filesystem::exists(leftGuests)) return;
    const std::string prefix = std::string(nobody) + "-";
    for (const auto& file : std::filesystem::recursive_directory_iterator(reports)) {
        const std::filesystem::path moved = file.path().parent_path(), kept = moved.parent_path() / nobody;
        const std::string name = moved.filename();
        if (!file.is_regular_file() || !name.starts_with(prefix)) continue;
        std::filesystem::create_directories(kept);
        std::ifstream lines(file.path());  // strangers may have stored more than the memory can hold
        for (std::string line; std::getline(lines, line);)
            Append(kept / (name.substr(prefix.size()) + fileType), line + "\n");
        std::filesystem::remove(file);
    }
    std::filesystem::remove_all(leftGuests);
}

}  // namespace

Reports::Reports(const std::filesystem::path& folder, Router& router, bool isShared) : folder(folder) {
    std::filesystem::create_directories(folder);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all);  // reports contain personal data
    engine::CatchAndLog("moving reports", [&folder] { CollectMovedEvents(folder); });
    const auto store = [this, isShared](const Request& request) -> Response {
        // Stop early, so that reports of strangers can't keep new players out.
        if (IsDiskNearlyFull(this->folder, 0, 2)) throw RequestError(diskFull);
        const auto digest = request.headers.find("content-md5");
        if (digest != request.headers.end() && digest->second != engine::Md5Text(request.body))
            throw RequestError(damaged);
        const Lists lists = GroupByOrigin(request.body);
        if (lists.size() > mostOrigins) throw RequestError(mixed);
        const std::lock_guard guard(lock);
        Store(this->folder, lists, isShared);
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

std::vector<std::filesystem::path> Reports::Months() const {
    std::vector<std::filesystem::path> months;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().filename() != deletedAccounts) months.push_back(entry);
    std::ranges::sort(months);
    return months;
}

// Strangers can fill "nobody" with many files, so don't search it: deleting a player would delay all others.
std::vector<std::filesystem::path> Reports::PathsOf(const std::vector<std::string>& players) const {
    std::vector<std::filesystem::path> paths;
    std::set<std::string> installations;
    for (const auto& month : Months())
        for (const std::string& player : players) {
            const std::filesystem::path own = month / FolderOf(player);
            if (!std::filesystem::exists(own)) continue;
            paths.push_back(own);
            for (const auto& file : std::filesystem::directory_iterator(own)) installations.insert(file.path().stem());
        }
    for (const auto& month : Months())
        for (const std::string& installation : installations)
            if (const auto path = month / nobody / (installation + fileType); std::filesystem::exists(path))
                paths.push_back(path);
    return paths;
}

void Reports::Forget(const std::string& player) {
    const std::filesystem::path mark = folder / deletedAccounts / FolderOf(player);
    {
        const std::lock_guard guard(lock);
        std::filesystem::create_directories(mark);
        for (const auto& path : PathsOf({player})) std::filesystem::rename(path, mark / NewGuid());
    }
    // Strangers can store any number of files for an installation, so let others continue.
    for (const auto& moved : std::filesystem::directory_iterator(mark)) std::filesystem::remove_all(moved);
}

bool Reports::Has(const std::string& player) {
    const std::lock_guard guard(lock);
    return !player.empty() && std::ranges::any_of(Months(), [account = FolderOf(player)](const auto& month) {
        return std::filesystem::exists(month / account);
    });
}

std::vector<std::string> Reports::Find(const std::vector<std::string>& players) {
    const std::lock_guard guard(lock);
    std::vector<std::string> lines;
    const auto read = [&lines](const std::filesystem::path& path) {
        std::ifstream file(path);
        for (std::string line; std::getline(file, line);) lines.push_back(line);
    };
    for (const auto& path : PathsOf(players))
        if (std::filesystem::is_directory(path))
            std::ranges::for_each(std::filesystem::directory_iterator(path), read);
        else
            read(path);
    return lines;
}

}  // namespace server
