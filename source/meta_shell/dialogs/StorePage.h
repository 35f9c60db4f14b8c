#pragma once

namespace brisklane {

// Opens the game's own page in the phone's store.
void OpenStorePage();

}  // namespace brisklane
