#pragma once

#include <vector>

#include "board/pieces/Item.h"
#include "engine/core/Routine.h"

namespace brisklane {

struct Whirled {
    WeakRef<Item> item;
    // The colour that the piece shows until nobody can tell the pieces apart.
    int oldColor = -1;
};

// The reshuffle as the player sees it: the pieces gather in the middle of the board, mix, and fly out to new places.
// They stand on their cells already; it takes as long when nobody looks.
Routine Whirl(WeakRef<LevelView> level, std::vector<Whirled> pieces);

}  // namespace brisklane
