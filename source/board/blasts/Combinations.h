#pragma once

#include "board/matching/Swaps.h"
#include "board/pieces/Item.h"

namespace brisklane {

class LevelManager;

// What two swapped pieces do when power-ups are among them.
class Combinations {
public:
    explicit Combinations(LevelManager& level) : level(level) {}

    // The effect of a swap; `item2` is none when the piece went to an empty cell. True when one applied.
    bool Run(Item& dragged, Item* switched);
    bool CheckChocoRainbow(Item& item1, Item* item2);
    // The second blast of two TNTs.
    void DetonateTNTAndTNTPhase2(Item& item);

private:
    LevelManager& level;
};

}  // namespace brisklane
