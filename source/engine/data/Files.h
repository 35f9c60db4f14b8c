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

// Fills a file beside the one that it is to replace. Whatever happens before Commit returns, the old one stays whole.
// Only the file's owner can read it: it is the player's.
class ReplacingFile {
public:
    // Throws std::system_error, as the other operations do.
    ReplacingFile(std::filesystem::path target, std::filesystem::path buffer);
    ~ReplacingFile();
    ReplacingFile(const ReplacingFile&) = delete;
    ReplacingFile& operator=(const ReplacingFile&) = delete;

    void Write(std::string_view bytes);
    // On the disk when it returns.
    void Commit();
    // For the frame, which can't wait for the disk: BackgroundSync.h tells what holds until then.
    void CommitSoon(BackgroundSync::Old old = BackgroundSync::Old::Dropped);
    // Gives up, unless it is committed; false when the buffer can't be removed.
    bool Discard();

private:
    void Close();
    std::filesystem::path target;
    std::filesystem::path buffer;
    int file = -1;
    bool hanging = false;
};

// Writes the whole file or leaves the old one; creates its folder. Throws std::system_error.
void ReplaceFile(const std::filesystem::path& path, std::string_view bytes);
void ReplaceFileSoon(const std::filesystem::path& path, std::string_view bytes,
                     BackgroundSync::Old old = BackgroundSync::Old::Dropped);

// Brings the names in a folder to the disk; answers the error number, 0 when all is well or the folder is gone.
int SyncFolder(const std::filesystem::path& folder);

// None when there is no such file; throws std::system_error when it is there but can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Renames a damaged file to "NAME.bad", or "NAME.bad2" ... when there was one before, and logs why, so that the next
// save doesn't destroy what is left of it.
void SetAside(const std::filesystem::path& path, std::string_view why);

}  // namespace engine
