#pragma once

#include <filesystem>

namespace kit {

// The checkout that this program was built in.
inline std::filesystem::path ProjectRoot() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path().parent_path();
}

}  // namespace kit
