#pragma once

#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "engine/core/Singleton.h"
#include "engine/data/BackgroundSync.h"

namespace engine {

// Reads and replaces whole files, such as the profile and the preferences. If a file can't be read at the moment,
// because of its permissions or a disk error, it doesn't count as damaged. It is then not overwritten until it could be
// read. Main thread only.
class SavedFiles : public Singleton<SavedFiles> {
public:
    // Passes the content to `take`, if the file exists. If `take` throws, the file counts as damaged: it is renamed, or
    // replaced by the version from before its last save.
    void Read(const std::filesystem::path& path, const std::function<void(const std::string&)>& take);
    // When this returns, the content survives even if the process is killed. Throws if the file can't be written, or if
    // it exists but couldn't be read yet.
    void Replace(const std::filesystem::path& path, std::string_view bytes);
    // Waits until a power cut can't undo the last save. Use it for anything that must not be lost, such as a purchase.
    // Returns false if the file could not be written.
    bool FlushToDisk(const std::filesystem::path& path) const;

    bool IsUnread(const std::filesystem::path& path) const { return unread.contains(path); }
    bool AreAllRead() const { return unread.empty(); }
    bool AreAllSaved() const { return unsaved.empty() && !BackgroundSync::HasAnyFailed(); }
    bool IsSaved(const std::filesystem::path& path) const;

private:
    std::set<std::filesystem::path> unread;
    std::set<std::filesystem::path> unsaved;
};

}  // namespace engine
