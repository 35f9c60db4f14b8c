#pragma once

#include <filesystem>

namespace brisklane {

// A trial is a level text played on its own, by whoever draws levels. It keeps its data in a folder beside the player's
// progress and never touches that; only the language and the volumes come from there. To be called before anything else
// is read.
void UsePlaytestFolder();
// What a restart of the trial must name as the data folder.
std::filesystem::path PlayersDataFolder();

// Throws when there is no such text, or when it is no level. A file named 12.txt is played as level 12, one without a
// number as a level that comes so late that all tools are there.
void OpenPlaytest(const std::string& file);
// The next try is with this text. Throws as above, and keeps the former one then.
void LoadPlaytest(const std::filesystem::path& file);
// The text that is numbered so many after the present one, in the same folder; empty when there is none.
std::filesystem::path NextPlaytest(int step);

}  // namespace brisklane
