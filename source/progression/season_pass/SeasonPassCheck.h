#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace brisklane {

// Checks the season pass in the folder `season_pass` of the game data, which must have the same files as the built-in
// one. Returns everything that is missing, unused or invalid, or an empty list if there is no such folder.
std::vector<std::string> CheckSeasonPass(const std::filesystem::path& gameData);
std::vector<std::string> CheckBuiltInSeasonPass();

}  // namespace brisklane
