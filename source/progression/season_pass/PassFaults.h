#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace brisklane {

// What the game would lack, not read or not understand of the season pass in the folder `season_pass` of game data. It
// has the same files as the one that the game was built with. None where there is no such folder.
std::vector<std::string> FindPassFaults(const std::filesystem::path& gameData);

}  // namespace brisklane
