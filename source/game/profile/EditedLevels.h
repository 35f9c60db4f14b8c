#pragma once

#include <optional>
#include <string>

// Texts of levels that somebody changes on this device. They lie in the folder "edited" of the player's data, named as
// in the content, and go before the game's own while the developer menu says so.
namespace brisklane::EditedLevels {

// Where such a text is said to come from; lessons don't know it.
inline constexpr const char* source = "Edited";

void Allow(bool played);
// The edited text of "levels/12"; none when that isn't edited.
std::optional<std::string> Find(const std::string& level);
void Store(const std::string& level, const std::string& text);

}  // namespace brisklane::EditedLevels
