#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <set>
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

// Tells `hear` every include of our own, both as paths below source/.
template <class Hear>
void ReadIncludes(const std::string& folder, Hear hear) {
    const std::filesystem::path source = kit::ProjectRoot() / "source";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source / folder)) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);)
            if (line.starts_with("#include \""))
                hear(std::filesystem::relative(entry.path(), source).string(), line.substr(10, line.rfind('"') - 10));
    }
}

using Knows = std::map<std::string, std::set<std::string>>;

void AddAllBehind(const Knows& knows, const std::string& part, std::set<std::string>& found) {
    const auto known = knows.find(part);
    if (known == knows.end()) return;
    for (const std::string& next : known->second)
        if (found.insert(next).second) AddAllBehind(knows, next, found);
}

}  // namespace

TEST(House, RoomsIncludeOnlyWhatLiesBelowThem) {
    ReadIncludes("", [](const std::string& path, const std::string& included) {
        if (path.starts_with("bake/")) return;
        EXPECT_TRUE(MayInclude(path, included)) << path << " includes " << included;
    });
}

// A header and its source are one part. All of them may ask the level for another one, so LevelManager itself counts
// for none; whom a part really knows, its includes tell. To part two that need each other, let the lower one tell its
// news by an event, or ask for what it holds by a small interface; whether the board rests, the ledger knows.
TEST(House, PartsOfTheBoardKnowEachOtherInSmallCirclesOnly) {
    constexpr std::size_t largestCircle = 4;
    const auto nameOf = [](const std::string& path) { return std::filesystem::path(path).stem().string(); };
    Knows knows;
    ReadIncludes("board", [&](const std::string& path, const std::string& included) {
        if (included.starts_with("board/") && nameOf(path) != "LevelManager" && nameOf(included) != "LevelManager")
            knows[nameOf(path)].insert(nameOf(included));
    });
    std::map<std::string, std::set<std::string>> behind;
    for (const auto& [part, others] : knows) AddAllBehind(knows, part, behind[part]);
    for (const auto& [part, others] : behind) {
        std::string circle;
        std::size_t count = 0;
        for (const std::string& other : others)
            if (behind.contains(other) && behind.at(other).contains(part)) circle += " " + other, ++count;
        EXPECT_LE(count, largestCircle) << part << " is one of those that need each other:" << circle;
    }
}
