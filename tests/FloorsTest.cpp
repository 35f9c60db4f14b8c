#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <string>
#include <vector>

#include "tests/kit/ProjectRoot.h"

namespace {

const std::vector<std::string> floors = {
    "engine",    "sdk",     "foundation",  "game",   "analytics",      "board", "level_screens", "trial", "meta_shell",
    "game_data", "backend", "progression", "social", "privacy_growth", "store", "startup",       "app"};

std::ptrdiff_t FloorOf(const std::string& path) {
    return std::find(floors.begin(), floors.end(), path.substr(0, path.find('/'))) - floors.begin();
}

// The maker's services are a program of their own: nothing but the engine is shared with them.
bool MayInclude(const std::string& path, const std::string& included) {
    if (path.starts_with("services/")) return included.starts_with("services/") || included.starts_with("engine/");
    if (included.starts_with("services/")) return path.starts_with("app/");
    return FloorOf(included) <= FloorOf(path);
}

}  // namespace

TEST(House, RoomsIncludeOnlyWhatLiesBelowThem) {
    const std::filesystem::path source = kit::ProjectRoot() / "source";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source)) {
        if (!entry.is_regular_file()) continue;
        const std::string path = std::filesystem::relative(entry.path(), source).string();
        if (path.starts_with("bake/")) continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) {
            if (!line.starts_with("#include \"")) continue;
            const std::string included = line.substr(10, line.rfind('"') - 10);
            EXPECT_TRUE(MayInclude(path, included)) << path << " includes " << included;
        }
    }
}
