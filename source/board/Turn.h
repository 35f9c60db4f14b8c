#pragma once

#include "engine/core/WeakRef.h"

namespace brisklane {

class Item;

// How far the game on a board has progressed. Pieces and cells store these numbers to remember when they were hit,
// created or changed.
struct Turn {
    // A step of a cascade. `playerOpID` is the player's operation that started the cascade, and `combo` is the number
    // of successful searches for matches since then.
    struct Step {
        int playerOpID = -1;
        int combo = -1;
        bool operator==(const Step&) const = default;
    };
    Step Now() const { return {playerOpID, combo}; }

    // `moveID` counts swaps and taps. `playerOpID` also counts uses of tools.
    int moveID = 0;
    int playerOpID = 0;
    // Successful searches for matches since the board last settled.
    int combo = 0;
    // The pieces of the last swap. Reset as soon as one of them turns into a power-up.
    engine::WeakRef<Item> lastDraggedItem;
    engine::WeakRef<Item> lastSwitchedItem;
};

}  // namespace brisklane
