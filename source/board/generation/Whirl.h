#pragma once

#include <vector>

#include "board/pieces/Item.h"
#include "engine/core/Routine.h"

namespace brisklane {

struct Whirled {
    WeakRef<Item> item;
    int oldColor = -1;  // before the reshuffle
};

// Animates a reshuffle: the pieces gather in the middle of the board, mix, and fly to new places. They are in their
// final cells from the start. Takes the same time if the board isn't rendered.
Routine Whirl(WeakRef<LevelView> level, std::vector<Whirled> pieces);

}  // namespace brisklane
