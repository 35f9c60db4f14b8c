#pragma once

#include <filesystem>

namespace engine {

// The one folder that the game writes to.
class DataFolder {
public:
    // Before anything is read from it; without a call it lies where the system keeps a user's data.
    static void SetRoot(std::filesystem::path root);
    // Exists after the call.
    static const std::filesystem::path& Root();
};

}  // namespace engine
