#pragma once

namespace brisklane {

// True if the game has a page in an app store, where players can rate and update it.
bool HasStorePage();
void OpenStorePage();

}  // namespace brisklane
