#pragma once

#include "board/matching/Swaps.h"
#include "board/pieces/Item.h"

namespace brisklane {

// The effects of swapping two pieces, if at least one of them is a power-up. Most are centred on the dragged piece,
// which is already in its new cell. A TNT with a bomb or a propeller fires in its own cell. `BoardCues` defines how
// each pair looks and sounds.
class Combinations {
public:
    explicit Combinations(LevelManager& level) : level(level) {}

    // Runs the effect of a swap, and returns false if there is none. `switched` is `nullptr` if the piece moved to an
    // empty cell.
    bool Run(Item& dragged, Item* switched);
    // Fires the second blast of two swapped TNTs, once the board has settled. Returns false if no such blast is due.
    bool DetonateTNTAndTNTPhase2();
    void Reset() { secondPhase = nullptr; }

private:
    void FireAlone(Item& powerup);
    bool CheckChocoRainbow(Item& item1, Item* item2);
    void RainbowAndRainbow(Item& item1, Item& item2);
    void RainbowAndPowerup(Item& item1, Item& item2);
    void FirecrackerAndFirecracker(Item& item1, Item& item2);
    // Sends off a propeller that carries the other power-up.
    void FirecrackerSwitch(Item& item1, Item& item2);
    void TNTSwitch(Item& item1, Item& item2);
    void TNTAndStripped(Item& item1, Item& item2);
    void TNTAndExplosive(Item& item1, Item& item2);
    void TNTAndPropeller(Item& item1, Item& item2);
    void TNTAndTNT(Item& item1, Item& item2);
    void StrippedAndStripped(Item& item1, Item& item2);
    void ExplosiveAndExplosive(Item& item1, Item& item2);
    void ExplosiveAndStripped(Item& item1, Item& item2);

    void DetonateTNTAndTNTPhase(Item& item);
    Item& Dragged(Item& otherwise) const;
    // Prevents both power-ups from firing on their own, and shows their combined effect. Returns the cell where it
    // starts.
    Square& Join(Item& item1, Item& item2, int points = 0);
    void ShowPair(const Item& item1, const Item& item2, const Square& centre);

    LevelManager& level;
    WeakRef<Item> secondPhase;
};

}  // namespace brisklane
