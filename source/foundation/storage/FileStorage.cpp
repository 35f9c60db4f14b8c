/*
 * Keeps each key as a file below one folder. Every operation on a key first goes through PathOf,
 * which makes the name valid and rejects keys that would leave the folder. Plain writes go
 * directly into the file, while transactional ones fill a randomly named buffer file that then
 * takes the place of the old one. Reads and writes also set the file times, which pruning by age
 * later relies on. Slow asynchronous operations run on a worker with their own copies of what they
 * need.
 */
#include "foundation/storage/FileStorage.h"

#include <algorithm>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <random>
#include <sys/stat.h>

#include "engine/data/Files.h"
#include "foundation/storage/Convert.h"

namespace brisklane {
namespace {

namespace files = std::filesystem;

// Returns a random name that doesn't belong to any key: eight characters, a dot and three more.
std::string RandomFileName() {
    static constexpr std::string_view characters = "abcdefghijklmnopqrstuvwxyz0123456789";
    std::random_device random;
    std::uniform_int_distribution<std::size_t> draw(0, characters.size() - 1);
    // Starts with twelve dots and overwrites all but the one at index 8, which gives names such as
    // "k3x9a0qz.p7m".
    std::string name(12, '.');
    for (std::size_t index = 0; index < name.size(); ++index)
        if (index != 8) name[index] = characters[draw(random)];
    return name;
}

template <class Condition>
void DeleteFilesWhere(const std::string& directory, Condition condition) {
    // The folder doesn't exist before the first write, and iterating over a missing folder would
    // throw.
    if (!files::exists(directory)) return;
    // Collects the paths before deleting, because it's unspecified whether a directory iterator
    // notices changes made while it runs.
    std::vector<files::path> filesToDelete;
    for (const auto& entry : files::directory_iterator(directory))
        if (entry.is_regular_file() && condition(entry.path())) filesToDelete.push_back(entry.path());
    for (const auto& path : filesToDelete) files::remove(path);
}

enum class Used { Read, Written };
// Sets the times of a file explicitly: many file systems don't record when a file is read, and the game's clock may be
// simulated.
void SetFileTimes(const std::string& path, Used used) {
    const UtcTime now = Clock::UtcNow();
    const auto second = std::chrono::floor<std::chrono::seconds>(now);  // nanoseconds alone would end in 2262
    // Rounding down keeps the nanoseconds between 0 and 999999999, as timespec requires, even
    // before 1970: -0.25 s becomes second -1 plus 750000000 ns.
    const timespec moment{second.time_since_epoch().count(), std::chrono::nanoseconds(now - second).count()};
    // The first entry is the access time, the second the modification time. UTIME_OMIT leaves the
    // latter as it is, so reading a file doesn't make it look modified.
    const timespec times[] = {moment, used == Used::Written ? moment : timespec{0, UTIME_OMIT}};
    utimensat(AT_FDCWD, path.c_str(), times, 0);
}

UtcTime ToUtcTime(const timespec& time) {
    return UtcTime(std::chrono::seconds(time.tv_sec)) +
           std::chrono::duration_cast<Ticks>(std::chrono::nanoseconds(time.tv_nsec));
}

void ThrowIfStopped(const std::stop_token& stop) {
    if (stop.stop_requested()) throw OperationCanceledException("The operation was canceled.");
}

}  // namespace

FileStorage::FileStorage(std::string directory, Log logger)
    : directory(std::move(directory)), logger(std::move(logger)) {}

// Filename turns slashes into underscores but leaves backslashes, which Join then turns into
// slashes. So "a/b" is the file "a_b", but "a\b" is the file "b" in the subfolder "a". That's why
// a key can still contain a step "..": "..\x" becomes "/../x" and throws, while "../x" becomes the
// harmless name ".._x".
std::string FileStorage::PathOf(const std::string& key) const {
    const std::string name = Paths::Filename(key);
    // Checks the key without `directory`, because the folder's own path may contain "..". The
    // empty first part makes Join treat the name just as it does in the final path.
    const std::string inside = Paths::Join({"", name});
    for (const auto& step : files::path(inside))
        if (step == "..") throw ArgumentException("This key leaves the folder of its storage: " + name);
    return Paths::Join({directory, name});
}

bool FileStorage::Exists(const std::string& key) { return files::is_regular_file(PathOf(key)); }

std::unique_ptr<std::istream> FileStorage::ReadStream(const std::string& key) {
    const std::string path = PathOf(key);
    if (!files::is_regular_file(path)) throw FileNotFoundException("File not found: " + path, path);
    auto stream = std::make_unique<std::ifstream>(path, std::ios::binary);
    if (!*stream) throw std::system_error(errno, std::generic_category(), path);
    // Records the use, so that pruning by last access keeps files that are read but not rewritten.
    SetFileTimes(path, Used::Read);
    return stream;
}

Task<std::shared_ptr<std::istream>> FileStorage::ReadStream(const std::string& key, std::stop_token stop) {
    ThrowIfStopped(stop);
    // Opens the file before returning, on the caller's thread; the task has already finished.
    return FinishedTask(std::shared_ptr<std::istream>(ReadStream(key)));
}

void FileStorage::Write(const std::string& key, std::istream& data) {
    const std::string path = PathOf(key);
    // Creates the storage's folder at the first write, and the subfolder if the key has a
    // backslash.
    files::create_directories(files::path(path).parent_path());
    std::ofstream file;
    // Must come before `open`, so that a failure to open throws as well.
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file.open(path, std::ios::binary | std::ios::trunc);
    Convert::Copy(data, [&file](std::string_view piece) {
        file.write(piece.data(), static_cast<std::streamsize>(piece.size()));
    });
    // Closes explicitly, because the destructor would hide an error in the last flush, and that
    // flush could change the modification time after SetFileTimes has set it.
    file.close();
    SetFileTimes(path, Used::Written);
}

void FileStorage::WriteTransactional(const std::string& key, std::istream& data) {
    Replace(key, data, WaitFor::Nothing);
}

Task<> FileStorage::WriteTransactional(const std::string& key, std::istream& data, std::stop_token stop) {
    ThrowIfStopped(stop);
    // Copy everything that the worker needs, because the caller may be gone before it's done.
    const auto replace = [self = *this, key, bytes = Convert::ToBytes(data), stop] {
        // The worker reads from a stream over the copied bytes, so it never touches the caller's
        // `data`.
        self.Replace(key, *Convert::ToStream(bytes), WaitFor::Disk, stop);
    };
    AWAIT(RunOnWorker(replace, stop));
}

// Shared by both transactional writes. The synchronous one passes no stop token, and a default
// token never requests a stop. If anything throws before the end of the commit, the buffer file is
// discarded and the error goes on to the caller.
void FileStorage::Replace(const std::string& key, std::istream& data, WaitFor waitFor,
                          const std::stop_token& stop) const {
    const std::string path = PathOf(key);
    const std::string buffer = PathOf(RandomFileName());
    files::create_directories(files::path(path).parent_path());
    ReplacingFile file(path, buffer);
    try {
        Convert::Copy(data, [&](std::string_view piece) {
            // Checked before each piece, so a long write can be canceled midway. Nothing has been
            // committed at that point.
            ThrowIfStopped(stop);
            file.Write(piece);
        });
        waitFor == WaitFor::Disk ? file.Commit() : file.CommitSoon();
    } catch (...) {
        // A leftover buffer file is only worth a warning: the original error matters more, and the
        // next Prune by keys or Clear deletes the file.
        if (!file.Discard()) logger.Warning("Unable to cleanup buffer file: " + buffer);
        throw;
    }
    SetFileTimes(path, Used::Written);
}

void FileStorage::Delete(const std::string& key) {
    const std::string path = PathOf(key);
    // A missing key isn't an error. Subfolders stay, even when they become empty.
    if (files::is_regular_file(path)) files::remove(path);
}

void FileStorage::Clear() {
    DeleteFilesWhere(directory, [](const files::path&) { return true; });
}

Task<> FileStorage::Clear(std::stop_token stop) {
    // Works on a copy of the storage, so this object may be destroyed before the worker is done.
    // The lambda is mutable because Clear isn't const.
    return RunOnWorker([self = *this]() mutable { self.Clear(); }, stop);
}

void FileStorage::Prune(const std::vector<std::string>& keysToKeep) {
    std::vector<std::string> kept;
    // Converts the keys as PathOf does before comparing them with names on the disk; otherwise the
    // key "a/b" wouldn't protect its file "a_b". An empty list deletes every file in the folder.
    for (const std::string& key : keysToKeep) kept.push_back(Paths::Filename(key));
    DeleteFilesWhere(directory, [&kept](const files::path& path) {
        return std::find(kept.begin(), kept.end(), path.filename().string()) == kept.end();
    });
}

Task<> FileStorage::Prune(std::vector<std::string> keysToKeep, std::stop_token stop) {
    return RunOnWorker([self = *this, keysToKeep = std::move(keysToKeep)]() mutable { self.Prune(keysToKeep); }, stop);
}

Task<> FileStorage::Prune(LocalTime lastAccessedBefore, std::stop_token stop) {
    return RunOnWorker(
        [directory = directory, lastAccessedBefore] {
            DeleteFilesWhere(directory, [lastAccessedBefore](const files::path& path) {
                struct stat facts {};
                // Keeps a file whose times can't be read, for example because it has just
                // disappeared.
                if (stat(path.c_str(), &facts) != 0) return false;
                // The later of both times counts as the last use. A file written on the 1st and
                // read on the 5th survives a limit of the 4th, and one used exactly at the limit
                // survives too.
                const UtcTime used = std::max(ToUtcTime(facts.st_atim), ToUtcTime(facts.st_mtim));
                return Clock::ToLocal(used) < lastAccessedBefore;
            });
        },
        stop);
}

void FileStorage::Move(const std::string& sourceKey, const std::string& destinationKey) {
    if (!Exists(sourceKey)) throw FileNotFoundException(sourceKey, sourceKey);
    const std::string destination = PathOf(destinationKey);
    files::create_directories(files::path(destination).parent_path());
    // Replaces an existing file at the destination. Renaming doesn't copy data, so no partial file
    // can appear.
    files::rename(PathOf(sourceKey), destination);
    // A move counts as a write: Stat then reports the time of the move, and pruning by age starts
    // over.
    SetFileTimes(destination, Used::Written);
}

IStorage::Info FileStorage::Stat(const std::string& key) {
    const std::string path = PathOf(key);
    struct stat facts {};
    // A folder under this name counts as missing, just as in Exists.
    if (stat(path.c_str(), &facts) != 0 || !S_ISREG(facts.st_mode)) throw FileNotFoundException(path, path);
    return {ToUtcTime(facts.st_mtim), facts.st_size};
}

}  // namespace brisklane
