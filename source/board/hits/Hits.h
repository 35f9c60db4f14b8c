#pragma once

#include <optional>

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// Why and how a piece is destroyed.
struct Destruction {
    bool showScore = true;
    // A flash over a plain piece that makes room for another.
    bool explEffect = false;
    bool byPowerup = false;
    // The centre of the blast and its kind.
    Ref<Square> blastSq = {};
    eBlastType blastType = eBlastType::none;
    // Seconds until the hit arrives.
    float delay = 0;
    int matchClr = noMatchColor;
    // The cell takes a hit even when the piece stays, and so do its neighbours.
    bool sendBlockHit = false;
    // The cell towards which its group gathers while a power-up forms there.
    std::optional<Coord> gathersAt = {};
    // For a rainbow: the piece with which it changed places.
    Ref<Item> partner = {};
};

// A hit on a cell.
struct SquareHit {
    bool bDestroyNeighbours = false;
    bool byPowerup = false;
    int matchClr = noMatchColor;
    Ref<Square> blastSq = {};
    eBlastType blastType = eBlastType::none;
    // Seconds until it arrives.
    float delay = 0;
    // A special piece on the cell takes the hit.
    bool bSendItemHit = false;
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
    void DestroyItem(Item& item, Destruction how = {});
    void DestroyBlock(Square& square, SquareHit hit);

private:
    // --- pieces
    Routine DestroyCor(Ref<Item> item, Destruction how);
    Routine PlayDestruction(Ref<Item> item, Destruction how);
    void PayPlusN(Item& item);
    void HitSquare(const Item& item, const Destruction& how);
    void BecomeNextType(const Item& item);

    // --- cells
    Routine TakeHitLater(Ref<Square> square, SquareHit hit);
    void TakeHit(Square& square, SquareHit hit);
    void RemoveTopLayer(Square& square);

    LevelManager& level;
};

}  // namespace brisklane
