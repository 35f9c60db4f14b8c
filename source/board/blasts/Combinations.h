#pragma once

#include "board/matching/Swaps.h"
#include "board/pieces/Item.h"

namespace brisklane {

class LevelManager;

// What two swapped pieces do when power-ups are among them. The effects are centred on the dragged piece, which has
// already moved into its new cell.
class Combinations {
public:
    explicit Combinations(LevelManager& level) : level(level) {}

    // The effect of a swap; `item2` is none when the piece went to an empty cell. True when one applied.
    bool Run(Item& dragged, Item* switched);
    bool CheckChocoRainbow(Item& item1, Item* item2);
    // Two TNTs blast a second time when the board has come to rest; false when none are waiting.
    bool DetonateTNTAndTNTPhase2();
    // For a new board.
    void Reset() { secondPhase = nullptr; }

private:
    void RainbowAndRainbow(Item& item1, Item& item2);
    // All pieces at once.
    void DestroyDoubleRainbow(Ref<Square> centre);
    void RainbowAndPowerup(Item& item1, Item& item2);
    void FirecrackerAndFirecracker(Item& item1, Item& item2);
    void FirecrackerSwitch(Item& item1, Item* item2);
    void TNTSwitch(Item& item1, Item* item2);
    void TNTAndStripped(Item& item1, Item& item2);
    void TNTAndPropeller(Item& item1);
    void TNTAndTNT(Item& item1, Item& item2);
    void StrippedAndStripped(Item& item1, Item& item2);
    void ExplosiveAndExplosive(Item& item1, Item& item2);
    void ExplosiveAndStripped(Item& item1, Item& item2);

    void DetonateTNTAndTNTPhase(Item& item);
    Item& Dragged(Item& otherwise) const;
    void PopupScore(int points, const Item& at);

    LevelManager& level;
    Ref<Item> secondPhase;
};

}  // namespace brisklane
