#pragma once

#include <filesystem>

namespace engine {

// The only folder that the game writes to
class DataFolder {
public:
    // Call this before anything reads from the folder. By default, it is in the system's place for user data.
    static void SetRoot(std::filesystem::path root);
    // Creates the folder if it doesn't exist.
    static const std::filesystem::path& Root();
};

}  // namespace engine
