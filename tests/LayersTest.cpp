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

const std::vector<std::string> layers = {
    "engine",   "sdk",        "foundation", "game",    "analytics",   "board",  "level_screens",
    "playtest", "meta_shell", "game_data",  "backend", "progression", "social", "privacy_growth",
    "store",    "startup",    "app"};

std::ptrdiff_t LayerOf(const std::string& path) {
    return std::find(layers.begin(), layers.end(), path.substr(0, path.find('/'))) - layers.begin();
}

// The game server is a separate program that only uses the engine. Only `app` may include parts of it.
bool MayInclude(const std::string& path, const std::string& included) {
    if (path.starts_with("server/")) return included.starts_with("server/") || included.starts_with("engine/");
    if (included.starts_with("server/")) return path.starts_with("app/");
    return LayerOf(included) <= LayerOf(path);
}

// Calls `visit` with each line of all files in a folder, and with the file's path. Paths are relative to source/.
template <class Visit>
void ReadLines(const std::string& folder, Visit visit) {
    const std::filesystem::path source = kit::ProjectRoot() / "source";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source / folder)) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path());
        const std::string path = std::filesystem::relative(entry.path(), source).string();
        for (std::string line; std::getline(file, line);) visit(path, line);
    }
}

// Returns the path of our own file that a line includes, relative to source/. Returns an empty string for any other
// line.
std::string IncludedBy(const std::string& line) {
    return line.starts_with("#include \"") ? line.substr(10, line.rfind('"') - 10) : "";
}

// DeclaredBy returns the class that a line declares. DefinedBy returns the class whose function a line defines. For any
// other line, the result is empty.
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

using Dependencies = std::map<std::string, std::set<std::string>>;

void AddAllDependencies(const Dependencies& dependencies, const std::string& part, std::set<std::string>& found) {
    const auto known = dependencies.find(part);
    if (known == dependencies.end()) return;
    for (const std::string& next : known->second)
        if (found.insert(next).second) AddAllDependencies(dependencies, next, found);
}

}  // namespace

TEST(Layers, IncludeOnlyLowerLayers) {
    ReadLines("", [](const std::string& path, const std::string& line) {
        const std::string included = IncludedBy(line);
        if (included.empty() || path.starts_with("bake/")) return;
        EXPECT_TRUE(MayInclude(path, included)) << path << " includes " << included;
    });
}

// Finds parts of the board that depend on each other in a cycle. A part is a header with all source files that
// implement its classes. LevelManager doesn't count, because every part may use it to find another one. The largest
// cycle is the core of the game: hits trigger blasts, and blasts hit pieces.
//
// To separate two parts that depend on each other, let the lower one send an event, or give it a small interface for
// what it needs. BoardActivity knows whether the board has settled.
TEST(Layers, BoardHasOnlySmallDependencyCycles) {
    constexpr std::size_t maxCycleSize = 10;
    const auto nameOf = [](const std::string& path) { return std::filesystem::path(path).stem().string(); };
    std::map<std::string, std::string> headerOf;
    ReadLines("board", [&](const std::string& path, const std::string& line) {
        if (path.ends_with(".h")) headerOf.try_emplace(DeclaredBy(line), nameOf(path));
    });
    headerOf.erase("");  // lines that declare nothing
    Dependencies partsIn, includedBy;
    ReadLines("board", [&](const std::string& path, const std::string& line) {
        partsIn[path].insert(nameOf(path));
        if (const auto header = headerOf.find(DefinedBy(line)); header != headerOf.end() && path.ends_with(".cpp"))
            partsIn[path].insert(header->second);
        if (const std::string included = IncludedBy(line); included.starts_with("board/"))
            includedBy[path].insert(nameOf(included));
    });
    Dependencies dependencies;
    for (const auto& [path, included] : includedBy)
        for (const std::string& part : partsIn[path])
            if (part != "LevelManager") dependencies[part].insert(included.begin(), included.end());
    for (auto& [part, others] : dependencies) others.erase("LevelManager");

    std::map<std::string, std::set<std::string>> allDependencies;
    for (const auto& [part, others] : dependencies) AddAllDependencies(dependencies, part, allDependencies[part]);
    for (const auto& [part, others] : allDependencies) {
        std::string cycle;
        std::size_t count = 0;
        for (const std::string& other : others)
            if (allDependencies.contains(other) && allDependencies.at(other).contains(part))
                cycle += " " + other, ++count;
        EXPECT_LE(count, maxCycleSize) << part << " depends on itself, through too many parts:" << cycle;
    }
}
