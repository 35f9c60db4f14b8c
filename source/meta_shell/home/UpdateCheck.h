#pragma once

#include <string_view>

namespace brisklane {

// "1.12.3-rc" is 1123.
int BuildNumber(std::string_view appVersion);

// Asks for a newer build where this one is too old; tells of one at the start of the game.
void CheckForUpdate(bool isLaunch);

}  // namespace brisklane
