#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <string>
#include <vector>

#include "tests/kit/ProjectRoot.h"

namespace {

const std::vector<std::string> floors = {
    "engine",     "sdk",         "foundation", "game",   "analytics",      "board", "board_objects", "level_screens",
    "meta_shell", "progression", "backend",    "social", "privacy_growth", "store", "startup",       "app"};

std::ptrdiff_t FloorOf(const std::string& path) {
    return std::find(floors.begin(), floors.end(), path.substr(0, path.find('/'))) - floors.begin();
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
            EXPECT_LE(FloorOf(included), FloorOf(path)) << path << " includes " << included;
        }
    }
}
