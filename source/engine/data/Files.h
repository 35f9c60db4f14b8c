#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Exception.h"
#include "engine/data/BackgroundSync.h"

namespace engine {

class FileNotFoundException : public Exception {
public:
    FileNotFoundException(const std::string& message, std::filesystem::path fileName)
        : Exception(message), FileName(std::move(fileName)) {}
    const std::filesystem::path FileName;
};
class DirectoryNotFoundException : public Exception {
    using Exception::Exception;
};

// Replaces a file safely: writes the new content to a second file, which then takes the name of the old one. If
// anything fails before that, the old file stays intact. Only the owner of the file can read it.
class ReplacingFile {
public:
    // Throws std::system_error, like Write and Commit.
    ReplacingFile(std::filesystem::path target, std::filesystem::path buffer);
    ~ReplacingFile();
    ReplacingFile(const ReplacingFile&) = delete;
    ReplacingFile& operator=(const ReplacingFile&) = delete;

    void Write(std::string_view bytes);
    // Returns when the file is on the disk.
    void Commit();
    // Doesn't wait for the disk, so you can call it in a frame. BackgroundSync.h explains what a power cut can lose.
    void CommitSoon(BackgroundSync::Backup backup = BackgroundSync::Backup::None);
    // Deletes the new content, unless it is committed. Returns false if that fails.
    bool Discard();

private:
    void Close();
    std::filesystem::path target;
    std::filesystem::path buffer;
    int file = -1;
    bool isUncommitted = false;
};

// Replaces the whole file or leaves the old one unchanged. Creates the folder if needed. Throws std::system_error.
void ReplaceFile(const std::filesystem::path& path, std::string_view bytes);
void ReplaceFileSoon(const std::filesystem::path& path, std::string_view bytes,
                     BackgroundSync::Backup backup = BackgroundSync::Backup::None);

// Syncs the file names in a folder to the disk. Returns 0 or an error number. A missing folder is not an error.
int SyncFolder(const std::filesystem::path& folder);

// Returns std::nullopt if the file doesn't exist. Throws std::system_error if it exists but can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Renames a damaged file to "NAME.bad" (or "NAME.bad2" and so on), so that the next save doesn't overwrite it. Logs the
// reason.
void MoveAside(const std::filesystem::path& path, std::string_view why);

}  // namespace engine
