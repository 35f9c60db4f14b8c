#pragma once

#include "board/matching/Swaps.h"
#include "board/pieces/Item.h"

namespace brisklane {

// What two swapped pieces do when power-ups are among them. The effects are centred on the dragged piece, which has
// already moved into its new cell. How each pair looks and sounds, the level's Moments know.
class Combinations {
public:
    explicit Combinations(LevelManager& level) : level(level) {}

    // The effect of a swap; `switched` is none when the piece went to an empty cell. True when one applied.
    bool Run(Item& dragged, Item* switched);
    // Two TNTs blast a second time when the board has come to rest; false when none are waiting.
    bool DetonateTNTAndTNTPhase2();
    void Reset() { secondPhase = nullptr; }

private:
    // Fires a power-up that changed places with a piece that doesn't fire, or with none.
    void FireAlone(Item& powerup);
    bool CheckChocoRainbow(Item& item1, Item* item2);
    void RainbowAndRainbow(Item& item1, Item& item2);
    void RainbowAndPowerup(Item& item1, Item& item2);
    void FirecrackerAndFirecracker(Item& item1, Item& item2);
    // The propeller carries its partner.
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
    // The pair goes off as one, from this cell: neither fires by itself.
    Square& Join(Item& item1, Item& item2, int points = 0);
    void ShowPair(const Item& item1, const Item& item2, const Square& centre);

    LevelManager& level;
    WeakRef<Item> secondPhase;
};

}  // namespace brisklane
