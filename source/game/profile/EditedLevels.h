#pragma once

#include <optional>
#include <string>

// Levels that were edited on this device. Their files are in the folder "edited" of the player's data, with the same
// names as in the content. They replace the game's own levels if the developer menu allows that.
namespace brisklane::EditedLevels {

// The load source of edited levels. Tutorials don't run in them.
inline constexpr const char* source = "Edited";

void SetEnabled(bool enabled);
// Returns the edited text of a level such as "levels/12". No value if there is none, or if edited levels are switched
// off.
std::optional<std::string> Find(const std::string& level);
void Store(const std::string& level, const std::string& text);

}  // namespace brisklane::EditedLevels
