#include "engine/data/Files.h"

#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>
#include <utility>

#include "engine/core/Log.h"

namespace engine {
namespace {

[[noreturn]] void Throw(const std::filesystem::path& path) {
    throw std::system_error(errno, std::generic_category(), path.string());
}

}  // namespace

ReplacingFile::ReplacingFile(std::filesystem::path target, std::filesystem::path buffer)
    : target(std::move(target)), buffer(std::move(buffer)) {
    file = open(this->buffer.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) Throw(this->buffer);
    isUncommitted = true;
}

ReplacingFile::~ReplacingFile() { Discard(); }

void ReplacingFile::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) Throw(buffer);
        bytes.remove_prefix(static_cast<std::size_t>(written));
    }
}

void ReplacingFile::Commit() {
    // Sync the content before renaming the file, or a power cut could leave an empty file.
    if (fdatasync(file) != 0) Throw(buffer);
    Close();
    std::filesystem::rename(buffer, target);
    isUncommitted = false;
    if (const int error = SyncFolder(target.parent_path()); error != 0)
        throw std::system_error(error, std::generic_category(), target.string());
}

void ReplacingFile::CommitSoon(BackgroundSync::Backup backup) {
    BackgroundSync::Replace(std::exchange(file, -1), buffer, target, backup);
    isUncommitted = false;
}

bool ReplacingFile::Discard() {
    Close();
    if (!std::exchange(isUncommitted, false)) return true;
    std::error_code error;
    std::filesystem::remove(buffer, error);
    return !error;
}

void ReplacingFile::Close() {
    if (file >= 0) close(file);
    file = -1;
}

namespace {

template <class Commit>
void Replace(const std::filesystem::path& path, std::string_view bytes, Commit commit) {
    std::filesystem::create_directories(path.parent_path());
    std::filesystem::path buffer = path;
    buffer += ".new";
    ReplacingFile file(path, buffer);
    file.Write(bytes);
    commit(file);
}

}  // namespace

void ReplaceFile(const std::filesystem::path& path, std::string_view bytes) {
    Replace(path, bytes, [](ReplacingFile& file) { file.Commit(); });
}

void ReplaceFileSoon(const std::filesystem::path& path, std::string_view bytes, BackgroundSync::Backup backup) {
    Replace(path, bytes, [backup](ReplacingFile& file) { file.CommitSoon(backup); });
}

int SyncFolder(const std::filesystem::path& folder) {
    const int names = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (names < 0) return errno == ENOENT ? 0 : errno;
    // Some file systems can't sync folders, and don't need to.
    const int error = fsync(names) == 0 || errno == EINVAL ? 0 : errno;
    close(names);
    return error;
}

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0 && (errno == ENOENT || errno == ENOTDIR)) return std::nullopt;
    if (file < 0) Throw(path);
    std::string text;
    struct stat info {};
    if (fstat(file, &info) == 0) text.reserve(static_cast<std::size_t>(info.st_size));
    char piece[65536];
    ssize_t count;
    while ((count = read(file, piece, sizeof(piece))) != 0) {
        if (count > 0) {
            text.append(piece, static_cast<std::size_t>(count));
        } else if (errno != EINTR) {
            const int error = errno;
            close(file);
            errno = error;
            Throw(path);
        }
    }
    close(file);
    return text;
}

void MoveAside(const std::filesystem::path& path, std::string_view why) {
    std::error_code error;
    std::filesystem::path aside = path;
    aside += ".bad";
    for (int number = 2; std::filesystem::exists(aside, error); ++number)
        aside = path.string() + ".bad" + std::to_string(number);
    std::filesystem::rename(path, aside, error);
    if (error)
        LogError("{} is damaged and can't be set aside ({}): {}", path.string(), error.message(), why);
    else
        LogError("{} is damaged and was set aside as {}: {}", path.string(), aside.filename().string(), why);
}

}  // namespace engine
