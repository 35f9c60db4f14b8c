#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace brisklane {

// Returns the number in a level text's file name, or 100 if there is none.
int LevelNumberOf(const std::filesystem::path& levelText);

// Returns all errors in a level text, with their lines. If there are none, plays the level, and returns problems such
// as goals that can't be reached, or not with the level's limit. Needs a `Sandbox`.
std::vector<std::string> CheckLevelText(const std::string& text, int number);
// Checks all level texts in the folders "levels" and "stages" of game data. Each message begins with the file name.
// Call it after `FindDocumentErrors`, which loads the number of the last level that players reach.
std::vector<std::string> CheckLevelFolders(const std::filesystem::path& gameData);

}  // namespace brisklane
