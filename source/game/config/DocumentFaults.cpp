/*
 * Checks the entries of a game data folder and returns a sorted list of faults, each starting with
 * the entry's name. A document is parsed as the game would parse it and turned back into a Value,
 * so that the given text can be compared with what the game understood. A second comparison, with
 * the built-in document, finds members that were left out. Folders are judged by name alone; their
 * contents aren't opened here.
 */
#include "game/config/DocumentFaults.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <optional>

#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "game/config/Documents.h"

namespace brisklane {

using namespace engine;

namespace {

// What the game reads in the text; none for a document that it doesn't know.
std::optional<Value> Understand(const std::string& key, const std::string& text) {
    // Stays empty if no key matches, which the caller reports as an unknown document.
    std::optional<Value> understood;
    const auto read = [&](const auto& document) {
        if (key == document.key) understood = ToValue(document.Read(text));
    };
    std::apply([&](const auto&... document) { (read(document), ...); }, allDocuments);
    for (const DocumentOfRoom& document : DocumentOfRoom::All())
        if (key == document.key) understood = document.understand(text);
    return understood;
}

// Compared looks into list items, so an unknown member of an entry is found. Skipped ignores them,
// because a new list may differ from the built-in one.
enum class Lists { Compared, Skipped };

// The members of one that the other lacks, by their paths.
void FindLacking(const Value& all, const Value& some, Lists lists, const std::string& path,
                 std::vector<std::string>& lacking) {
    // A member that is absent is reported once, without its own members. For example, {"A": {"B":
    // 1}} against {"A": {}} gives "A.B", but against {} just "A".
    if (const auto* members = all.As<Value::Map>(), *there = some.As<Value::Map>(); members && there) {
        for (const auto& [name, member] : *members) {
            if (const Value* found = there->Find(name))
                FindLacking(member, *found, lists, path + name + ".", lacking);
            else
                lacking.push_back(path + name);
        }
    } else if (const auto* items = all.As<Value::List>(), *others = some.As<Value::List>();
               items && others && lists == Lists::Compared) {
        // Items are paired by index, so a path looks like "Items.0.Cost". Surplus items of the
        // longer list are ignored.
        for (std::size_t index = 0; index < std::min(items->size(), others->size()); ++index)
            FindLacking((*items)[index], (*others)[index], lists, fmt::format("{}{}.", path, index), lacking);
    }
}

std::vector<std::string> FindFaults(const std::string& key, const std::string& text) {
    const auto builtIn = Resources::Text("configs/" + key);
    if (!builtIn) return {"the game has no such document"};
    try {
        const Value given = ParseJson(text);
        const std::optional<Value> understood = Understand(key, text);
        if (!understood) return {"the game has no such document"};
        std::vector<std::string> faults, unknown, leftOut;
        // A member that the game's type doesn't have is lost on the way through Understand, so it
        // is lacking there.
        FindLacking(given, *understood, Lists::Compared, "", unknown);
        if (!unknown.empty()) faults.push_back(fmt::format("nobody reads {}", fmt::join(unknown, ", ")));
        FindLacking(ParseJson(*builtIn), given, Lists::Skipped, "", leftOut);
        if (!leftOut.empty())
            faults.push_back(fmt::format("the whole document is wanted, and it lacks {}", fmt::join(leftOut, ", ")));
        return faults;
    } catch (const Exception& error) {
        // Text that can't be parsed ends the check with this one fault, since there is nothing
        // left to compare.
        return {error.what()};
    }
}

}  // namespace

std::vector<std::string> FindFaultyDocuments(const std::filesystem::path& gameData) {
    std::vector<std::string> all;
    for (const auto& entry : std::filesystem::directory_iterator(gameData)) {
        const std::string name = entry.path().filename();
        std::vector<std::string> faults;
        if (entry.is_directory()) {
            if (name != "levels" && name != "stages" && name != "season_pass")
                faults.push_back("only the folders levels, stages and season_pass are read");
        } else if (entry.path().extension() == ".json") {
            // The stem is the key: "QUEST_CONFIG.json" is checked as QUEST_CONFIG.
            faults = FindFaults(entry.path().stem(), ReadFile(entry.path()).value_or(""));
        } else if (entry.path().extension() != ".md") {
            faults.push_back("only documents (.json) are read");
        }
        for (const std::string& fault : faults) all.push_back(name + ": " + fault);
    }
    // A directory is iterated in no particular order, so sorting keeps the result the same between
    // runs.
    std::ranges::sort(all);
    return all;
}

}  // namespace brisklane
