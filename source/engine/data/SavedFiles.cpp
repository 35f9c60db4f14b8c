#include "engine/data/SavedFiles.h"

#include <system_error>

#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"

namespace engine {

void SavedFiles::Read(const std::filesystem::path& path, const std::function<void(const std::string&)>& take) {
    std::optional<std::string> content;
    try {
        content = ReadFile(path);
        unread.erase(path);
    } catch (const std::system_error& error) {
        unread.insert(path);
        LogError("{} can't be read for now and is left alone: {}", path.string(), error.what());
        return;
    }
    try {
        if (content) take(*content);
    } catch (const std::exception& error) {
        SetAside(path, error.what());
    }
}

void SavedFiles::Replace(const std::filesystem::path& path, std::string_view bytes) {
    std::error_code error;
    const bool waits = IsUnread(path) && (std::filesystem::exists(path, error) || error);
    unsaved.insert(path);
    if (waits) throw Exception(path.string() + " was not read yet, so nothing is written over it");
    ReplaceFile(path, bytes);
    unread.erase(path);
    unsaved.erase(path);
}

}  // namespace engine
