#pragma once

#include <filesystem>

namespace kit {

// Returns the root folder of the checkout in which this program was built.
inline std::filesystem::path ProjectRoot() {
    std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    while (!std::filesystem::exists(folder / "CMakeLists.txt")) {
        // `build` may be a link to another disk. Then rely on ctest, which starts the tests in the root.
        if (!folder.has_relative_path()) return std::filesystem::current_path();
        folder = folder.parent_path();
    }
    return folder;
}

}  // namespace kit
