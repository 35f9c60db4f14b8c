#pragma once

#include <filesystem>

namespace engine {

// Syncs files to the disk on a background thread, in the order in which they were written, so that frames don't wait.
// If the process is killed, nothing is lost. A power cut may lose files that haven't reached the disk yet. Safe on
// every thread.
class BackgroundSync {
public:
    enum class Backup {
        None,
        UntilSynced,  // as "NAME.before", until the new content is on the disk
    };
    // Renames `buffer` to `target` at once, and syncs it in the background. `file` is the open buffer, and is always
    // closed. Throws std::system_error.
    static void Replace(int file, const std::filesystem::path& buffer, const std::filesystem::path& target,
                        Backup backup);
    // For a backup that an earlier process has left behind. WaitForBackup returns true if there is one. DeleteBackup
    // syncs the new content first. Restore puts the old content back, and returns false if that fails.
    static bool WaitForBackup(const std::filesystem::path& target);
    static void DeleteBackup(const std::filesystem::path& target);
    static bool Restore(const std::filesystem::path& target);

    // Waits until all files are on the disk.
    static void Finish();
    // True if the latest content of this file, or of any file, could not be written to the disk.
    static bool HasFailed(const std::filesystem::path& target);
    static bool HasAnyFailed();
};

}  // namespace engine
