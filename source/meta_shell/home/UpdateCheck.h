#pragma once

#include <string_view>

namespace brisklane {

// Returns the version as a number, such as 1123 for "1.12.3-rc".
int BuildNumber(std::string_view appVersion);

// Demands an update if this build is too old and the game has a store page. At the start of the game, also announces
// newer builds.
void CheckForUpdate(bool isLaunch);

}  // namespace brisklane
