#pragma once

namespace brisklane {

// Opens the game's page in the phone's store.
void OpenStorePage();

}  // namespace brisklane
