#pragma once

namespace brisklane {

// True if the game has a page in an app store. Otherwise, don't ask players to rate or update it.
bool HasStorePage();
void OpenStorePage();

}  // namespace brisklane
