#pragma once

#include <optional>

#include "board/pieces/Square.h"

namespace brisklane {

struct Hit {
    bool showScore = true;
    // Shows a flash over a plain piece.
    bool explEffect = false;
    bool byPowerup = false;
    // Where the blast started.
    WeakRef<Square> blastSq = {};
    eBlastType blastType = eBlastType::none;
    // Seconds until the hit arrives.
    float delay = 0;
    int matchClr = noMatchColor;
    // The hit also reaches the neighbouring cells. For ingredients and special pieces, it reaches their own cell
    // instead.
    bool sendBlockHit = false;
    // The cell where the pieces of a match gather to form a power-up.
    std::optional<Coord> gathersAt = {};
    // For a pinwheel: the piece with which it was swapped.
    WeakRef<Item> partner = {};
    // The cell keeps its layers.
    bool protectBlock = false;
};

// Carries out hits on pieces (ItemDestruction.cpp) and on cells (SquareHits.cpp). Also updates the goals, the score and
// everything else that depends on them.
class Hits {
public:
    explicit Hits(LevelManager& level) : level(level) {}

    // Destroys a piece with everything that follows: points, goals, a hit on its cell and the blast of a power-up. Use
    // only this function to destroy pieces during play. Does nothing if the piece is already being destroyed, or if its
    // cell was already hit in this step of the cascade.
    void DestroyItem(Item& item, Hit hit = {});
    // Hits a cell. If it contains a special piece that isn't caged, this piece takes the hit.
    void DestroyBlock(Square& square, Hit hit);
    void DestroyItemOrBlock(Item* item, Square& square, const Hit& hit);

private:
    // --- pieces
    Routine DestroyCor(WeakRef<Item> item, Hit hit);
    Routine PlayDestruction(WeakRef<Item> item, Hit hit);
    void PayPlusN(Item& item);
    void HitSquare(const Item& item, Hit hit);
    void BecomeNextType(const Item& item);

    // --- cells
    Routine TakeHitLater(WeakRef<Square> square, Hit hit);
    void TakeHit(Square& square, Hit hit);
    void RemoveTopLayer(Square& square);

    LevelManager& level;
};

}  // namespace brisklane
