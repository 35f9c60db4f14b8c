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
    "engine",   "sdk",        "foundation", "game",    "analytics",   "board",  "level_screens",
    "playtest", "meta_shell", "game_data",  "backend", "progression", "social", "privacy_growth",
    "store",    "startup",    "app"};

std::ptrdiff_t FloorOf(const std::string& path) {
    return std::find(floors.begin(), floors.end(), path.substr(0, path.find('/'))) - floors.begin();
}

// The maker's server are a program of their own: nothing but the engine is shared with them.
bool MayInclude(const std::string& path, const std::string& included) {
    if (path.starts_with("server/")) return included.starts_with("server/") || included.starts_with("engine/");
    if (included.starts_with("server/")) return path.starts_with("app/");
    return FloorOf(included) <= FloorOf(path);
}

// Tells `hear` each line of all files in a folder of source/, with the file's path below it.
template <class Hear>
void ReadLines(const std::string& folder, Hear hear) {
    const std::filesystem::path source = kit::ProjectRoot() / "source";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source / folder)) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path());
        const std::string path = std::filesystem::relative(entry.path(), source).string();
        for (std::string line; std::getline(file, line);) hear(path, line);
    }
}

// What a line includes of our own, as a path below source/; empty for another line.
std::string IncludedBy(const std::string& line) {
    return line.starts_with("#include \"") ? line.substr(10, line.rfind('"') - 10) : "";
}

// The class that a line declares, or of which it begins an operation; empty for another line.
std::string DeclaredBy(const std::string& line) {
    const bool isClass = line.starts_with("class ") || line.starts_with("struct ");
    if (!isClass || line.ends_with(';')) return "";
    const std::size_t name = line.find(' ') + 1;
    return line.substr(name, line.find(' ', name) - name);
}
std::string DefinedBy(const std::string& line) {
    const std::string head = line.substr(0, line.find('('));
    const std::size_t colons = head.rfind("::");
    if (head == line || line.starts_with(' ') || colons == std::string::npos) return "";
    const std::size_t name = head.find_last_of(" *&", colons) + 1;
    return head.substr(name, colons - name);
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
    ReadLines("", [](const std::string& path, const std::string& line) {
        const std::string included = IncludedBy(line);
        if (included.empty() || path.starts_with("bake/")) return;
        EXPECT_TRUE(MayInclude(path, included)) << path << " includes " << included;
    });
}

// A header is a part, with all sources in which operations of its classes stand. All of them may ask the level for
// another one, so LevelManager itself counts for none; whom a part really knows, its includes tell. The largest circle
// is the game itself: hits fire blasts, and blasts hit. To part two that need each other, let the lower one tell its
// news by an event, or ask for what it holds by a small interface; whether the board rests, the ledger knows.
TEST(House, PartsOfTheBoardKnowEachOtherInSmallCirclesOnly) {
    constexpr std::size_t largestCircle = 10;
    const auto nameOf = [](const std::string& path) { return std::filesystem::path(path).stem().string(); };
    std::map<std::string, std::string> headerOf;
    ReadLines("board", [&](const std::string& path, const std::string& line) {
        if (path.ends_with(".h")) headerOf.try_emplace(DeclaredBy(line), nameOf(path));
    });
    Knows partsIn, includedBy;
    ReadLines("board", [&](const std::string& path, const std::string& line) {
        partsIn[path].insert(nameOf(path));
        if (const auto header = headerOf.find(DefinedBy(line)); header != headerOf.end() && path.ends_with(".cpp"))
            partsIn[path].insert(header->second);
        if (const std::string included = IncludedBy(line); included.starts_with("board/"))
            includedBy[path].insert(nameOf(included));
    });
    Knows knows;
    for (const auto& [path, included] : includedBy)
        for (const std::string& part : partsIn[path])
            if (part != "LevelManager") knows[part].insert(included.begin(), included.end());
    for (auto& [part, others] : knows) others.erase("LevelManager");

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
