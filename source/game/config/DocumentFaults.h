#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace brisklane {

// Returns the faults of published game data: files that nobody reads, members of a wrong type or an unknown name,
// missing members, and all warnings of the game when it loads the documents (`DocumentCheck`).
//
// `published` are all files that players would have, by their paths, such as "QUEST_CONFIG.json" or "levels/81.txt".
// The folder has the new ones among them; it may be empty.
std::vector<std::string> FindFaultyDocuments(const std::filesystem::path& folder,
                                             const std::map<std::string, std::string>& published);

// For a `DocumentCheck`: warns of a text or of levels that a document needs and players don't have.
void CheckText(const std::string& id);
void CheckLevels(int first, int last, bool mainProgression);

}  // namespace brisklane
