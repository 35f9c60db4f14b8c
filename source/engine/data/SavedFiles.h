#pragma once

#include <filesystem>
#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "engine/core/Singleton.h"
#include "engine/data/BackgroundSync.h"

namespace engine {

// Files that are read as a whole and replaced by every save: the profile, the preferences. One that can't be read for
// now, for want of a permission or because the disk fails, is no damaged one: nothing is written over it until a later
// reading succeeds. Main thread.
class SavedFiles : public Singleton<SavedFiles> {
public:
    // Hands the content over, if there is any. When `take` throws, the file is damaged and set aside.
    void Read(const std::filesystem::path& path, const std::function<void(const std::string&)>& take);
    // From now on a killed process finds it. Throws when the disk refuses it, and while the file waits to be read.
    void Replace(const std::filesystem::path& path, std::string_view bytes);
    // Waits until a power cut can't take a file back any more, for what must not be lost, such as a purchase. False
    // when the disk has refused it.
    bool FlushToDisk(const std::filesystem::path& path) const;

    bool IsUnread(const std::filesystem::path& path) const { return unread.contains(path); }
    // For whoever tells the player: every file was read; the last save of every file arrived.
    bool AreAllRead() const { return unread.empty(); }
    bool AreAllSaved() const { return unsaved.empty() && !BackgroundSync::IsAnyRefused(); }
    bool IsSaved(const std::filesystem::path& path) const;

private:
    std::set<std::filesystem::path> unread;
    std::set<std::filesystem::path> unsaved;
};

}  // namespace engine
