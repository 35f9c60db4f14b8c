#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace brisklane {

// What the game would not take of the documents and folders in game data, or not as it is meant: files that nobody
// reads, members of a wrong type or an unknown name, those that are left out and would become nothing, and whatever
// the game complains of once it has taken them all (`DocumentCheck`).
// Players get them over those that are published already, by their names.
std::vector<std::string> FindFaultyDocuments(const std::filesystem::path& gameData,
                                             const std::map<std::string, std::string>& published = {});

}  // namespace brisklane
