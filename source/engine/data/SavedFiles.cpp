/*
 * Tracks two sets of paths: those that couldn't be read, and those whose last replacement didn't
 * go through. Read updates the first set, and Replace refuses to write while a file in it still
 * exists. A backup from BackgroundSync covers a save that may not have reached the disk.
 */
#include "engine/data/SavedFiles.h"

#include <cstdlib>
#include <system_error>

#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"

namespace engine {

void SavedFiles::Read(const std::filesystem::path& path, const std::function<void(const std::string&)>& take) {
    // True if the last process ended before its last save was on the disk. After a power cut, the file may be empty or
    // damaged.
    const bool mayBeDamaged = BackgroundSync::WaitForBackup(path);
    std::optional<std::string> content;
    try {
        content = ReadFile(path);
        unread.erase(path);
    } catch (const std::system_error& error) {
        unread.insert(path);
        LogError("{} can't be read for now, so it is left unchanged: {}", path.string(), error.what());
        return;
    }
    try {
        if (mayBeDamaged && content && content->empty()) throw Exception("it is empty");
        if (content) take(*content);
        // Deleted only after `take` has accepted the content, because the handler below restores
        // from this backup.
        if (mayBeDamaged) BackgroundSync::DeleteBackup(path);
    } catch (const std::exception& error) {
        if (!mayBeDamaged || !BackgroundSync::Restore(path)) return MoveAside(path, error.what());
        LogWarning("Restored {} from before its last save: {}", path.string(), error.what());
        Read(path, take);
    }
}

void SavedFiles::Replace(const std::filesystem::path& path, std::string_view bytes) {
    std::error_code error;
    // If it is unclear whether the file exists, it counts as existing. An unread file that is gone
    // may be written again.
    const bool waits = IsUnread(path) && (std::filesystem::exists(path, error) || error);
    // Entered before anything below can throw, so a failed save stays listed until a later one
    // succeeds.
    unsaved.insert(path);
    if (waits) throw Exception(path.string() + " couldn't be read yet, so it is not overwritten");
    ReplaceFileSoon(path, bytes, BackgroundSync::Backup::UntilSynced);
    unread.erase(path);
    unsaved.erase(path);
}

bool SavedFiles::IsSaved(const std::filesystem::path& path) const {
    return !unsaved.contains(path) && !BackgroundSync::HasFailed(path);
}

bool SavedFiles::FlushToDisk(const std::filesystem::path& path) const {
    BackgroundSync::Finish();
    return IsSaved(path);
}

}  // namespace engine
