#pragma once

#include <filesystem>

namespace engine {

// The only folder that the game writes to.
class DataFolder {
public:
    // Creates the folder. Throws std::filesystem::filesystem_error if it isn't writable. Call this before anything uses
    // the folder.
    static void SetRoot(std::filesystem::path root);
    // By default, $XDG_DATA_HOME/brisklane or ~/.local/share/brisklane.
    static const std::filesystem::path& Root();
};

}  // namespace engine
