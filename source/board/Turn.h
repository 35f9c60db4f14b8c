#pragma once

#include "engine/core/WeakRef.h"

namespace brisklane {

class Item;

// How far the game on a board has come. What was hit, made or changed remembers when by these numbers.
struct Turn {
    // A step of the cascade: one detection with matches within what the player's last operation set off.
    struct Step {
        int playerOpID = -1;
        int combo = -1;
        bool operator==(const Step&) const = default;
    };
    Step Now() const { return {playerOpID, combo}; }

    // Moves that cost one of the limit, and these together with the tools.
    int moveID = 0;
    int playerOpID = 0;
    // Detections with matches since the board last rested.
    int combo = 0;
    // The pieces of the last swap, until the fall after it.
    engine::WeakRef<Item> lastDraggedItem;
    engine::WeakRef<Item> lastSwitchedItem;
};

}  // namespace brisklane
