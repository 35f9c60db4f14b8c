#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace brisklane {

// The number by which a level text plays: its name, or 100 for a draft named otherwise.
int NumberOf(const std::filesystem::path& levelText);

// What is wrong with a level text, such as a goal that its board can't give, each with its line. The game makes the
// best of such a text. A text that can't be read is a LevelTextError.
std::vector<std::string> FindLevelFaults(std::string_view text);
// The same for all texts in the folders "levels" and "stages" of game data, with their names.
std::vector<std::string> FindFaultyLevels(const std::filesystem::path& gameData);
// Logs these faults, each behind the text's name; that name also stands in the error. Whoever gives the game a text of
// its own tells them so; those of stored texts are told when the level is loaded.
void TellLevelFaults(const std::string& name, std::string_view text);

}  // namespace brisklane
