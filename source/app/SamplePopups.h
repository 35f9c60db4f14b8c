#pragma once

#include "game/GamePopups.h"

namespace brisklane {

// Opens a popup with what a caller in the game could give it. Throws when this player, here and now, has nothing that
// it could show.
void OpenSample(eGamePopups popup);

}  // namespace brisklane
