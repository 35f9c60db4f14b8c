#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace brisklane {

// The number by which a level text plays: its name, or 100 for a draft named otherwise.
int NumberOf(const std::filesystem::path& levelText);

// What is wrong with a level text: what its reader finds, each with its line, or else what shows when it is played
// without a limit, such as a goal that nobody can meet. Wants a `Sandbox`.
std::vector<std::string> FindLevelFaults(const std::string& text, int number);
// The same for all texts in the folders "levels" and "stages" of game data, with their names.
std::vector<std::string> FindFaultyLevels(const std::filesystem::path& gameData);

}  // namespace brisklane
