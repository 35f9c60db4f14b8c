#pragma once

#include <filesystem>

namespace brisklane {

// Gives a playtest a data folder of its own, so that the player's progress stays as it is. Only the language and the
// volumes are copied. Call this before anything reads saved data.
//
// A playtest is a level text that is played on its own, usually by its author.
void UsePlaytestFolder();
// Returns the player's data folder, which a restarted playtest needs as its --data.
std::filesystem::path PlayersDataFolder();

// Starts a playtest. The file 12.txt is played as level 12. A file without a number is played as a late level, in which
// all tools are unlocked. Throws if the file can't be read or is not a level.
void OpenPlaytest(const std::string& file);
// Uses this level text for the next try. If it throws, the previous text stays.
void LoadPlaytest(const std::filesystem::path& file);
// Returns the level text that comes `step` numbers after the current one, in the same folder. Empty if there is none.
std::filesystem::path NextPlaytest(int step);

}  // namespace brisklane
