#pragma once

#include <optional>

#include "board/pieces/Square.h"

namespace brisklane {

// What hits a piece or a cell, and how.
struct Hit {
    bool showScore = true;
    // A flash over a plain piece that makes room for another.
    bool explEffect = false;
    bool byPowerup = false;
    // The centre of the blast and its kind.
    WeakRef<Square> blastSq = {};
    eBlastType blastType = eBlastType::none;
    // Seconds until the hit arrives.
    float delay = 0;
    int matchClr = noMatchColor;
    // The cell takes a hit even when the piece stays, and so do its neighbours.
    bool sendBlockHit = false;
    // The cell towards which its group gathers while a power-up forms there.
    std::optional<Coord> gathersAt = {};
    // For a rainbow: the piece with which it changed places.
    WeakRef<Item> partner = {};
    // The cell keeps all its layers.
    bool protectBlock = false;
};

// What a hit does: to pieces (ItemDestruction.cpp), and to cells with what lies on them (SquareHits.cpp). Both tell the
// goals, the score and whoever else has to know. Pieces and cells themselves know nothing of it.
class Hits {
public:
    explicit Hits(LevelManager& level) : level(level) {}

    // The one way to remove a piece with all that follows: score, goals, the hit on its cell, its power-up. Refused for
    // a piece that is being destroyed, or whose cell already took a hit in this step of the cascade.
    void DestroyItem(Item& item, Hit hit = {});
    // A special piece on the cell takes the hit, unless it is caged.
    void DestroyBlock(Square& square, Hit hit);
    // The piece if there is one to destroy, otherwise its cell.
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
