#pragma once

#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

class LevelManager;

// What a power-up does when it fires alone, and how the pieces near a blast wobble.
class PowerupBlasts {
public:
    explicit PowerupBlasts(LevelManager& level) : level(level) {}

    bool IsDestroyedByNearbyExplosion(const Item& item) const;

    // The piece's row and `plusNeighbourDepth` rows on each side; a dry run only tells which cells.
    std::vector<Square*> DestroyHorizontal(Item& item, int plusNeighbourDepth = 0, bool dryRun = false,
                                           eBlastType blastType = eBlastType::none);
    std::vector<Square*> DestroyVertical(Item& item, int plusNeighbourDepth = 0, bool dryRun = false,
                                         eBlastType blastType = eBlastType::none);
    void DestroyExplosive(Item& item, eBlastType blastType = eBlastType::none);
    void DestroyTNT(Item& item);
    // A rainbow's ray to every plain piece of the colour; they become `toType` before they go off. A dry run only tells
    // their cells.
    std::vector<Square*> DestroyColor(Item& rainbow, int color, bool dryRun = false,
                                      ItemsTypes toType = ItemsTypes::NONE);
    // The whole show of a rainbow that fires, rays included. Runs inside the piece's destruction.
    Routine DetonateRainbow(Item& item);

    // --- what blasts are made of, for pairs and for propellers that carry something
    // The rocket's line through a cell, with `depth` lines on each side.
    std::vector<Square*> BlastLines(Square& centre, bool horizontal, int depth, bool sparesCentre);
    // The bomb's area.
    void BlastArea(Square& centre, bool sparesCentre);
    // The small cross from which a propeller takes off.
    void BlastCross(Square& centre, bool sparesCentre);
    // The blast destroys the piece on a cell, or else hits the cell.
    void Hit(Square& square, Square& centre, eBlastType blastType, bool sparesCentre = false);
    // The piece that a blast would destroy; nullptr when it would hit the cell.
    Item* VictimOn(const Square& square) const;

    // A blast passes the piece: it wobbles, and breaks when the blast has reached it, if it is hit as well.
    void PowerupReflection(Item& item, Square* blastSq, eBlastType blastType);
    // All pieces around a cell, but for the corners.
    void ReflectAround(Square& centre, int radius, eBlastType blastType);
    void ClearBlastParams(Item& item);

private:
    std::vector<Square*> Lines(const Square& centre, bool horizontal, int depth);

    LevelManager& level;
};

}  // namespace brisklane
