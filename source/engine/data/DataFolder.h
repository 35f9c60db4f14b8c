#pragma once

#include <filesystem>

namespace engine {

// The one folder that the game writes to.
class DataFolder {
public:
    // Before anything is read from it; without a call it lies where the system keeps a user's data.
    static void SetRoot(std::filesystem::path root);
    // Both exist after the call.
    static const std::filesystem::path& Root();
    // For what can be lost at any time: downloads under way, caches.
    static std::filesystem::path Temporary();
};

}  // namespace engine
