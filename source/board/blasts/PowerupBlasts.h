#pragma once

#include <memory>
#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

// What a power-up does when it fires alone, and how the pieces near a blast wobble.
class PowerupBlasts {
public:
    explicit PowerupBlasts(LevelManager& level) : level(level) {}

    bool IsDestroyedByNearbyExplosion(const Item& item) const;

    // The power-up goes off where it stands. `blastType` is that of the blast that set it off, if any. A rainbow does
    // nothing here: DetonateRainbow is its blast.
    void Fire(Item& item, eBlastType blastType);
    // What a propeller carried there goes off.
    void FireCarried(Square& target, ItemsTypes carried);

    // The piece's row and `plusNeighbourDepth` rows on each side; a dry run only tells which cells.
    std::vector<Square*> DestroyHorizontal(Item& item, int plusNeighbourDepth, bool dryRun,
                                           eBlastType blastType = eBlastType::none);
    std::vector<Square*> DestroyVertical(Item& item, int plusNeighbourDepth, bool dryRun,
                                         eBlastType blastType = eBlastType::none);
    void DestroyTNT(Item& item);
    // A rainbow sends a ray to every plain piece of a colour: that of its `partner`, the piece with which it changed
    // places, or the most common one. If the partner is a power-up, these pieces become such power-ups before they go
    // off. Runs inside the rainbow's destruction.
    Routine DetonateRainbow(WeakRef<Item> rainbow, WeakRef<Item> partner);
    std::vector<Item*> PiecesOfColor(int color) const;

    // --- what blasts are made of, for pairs and for propellers that carry something
    // The rocket's line through a cell, with `depth` lines on each side.
    std::vector<Square*> BlastLines(Square& centre, bool horizontal, int depth, bool sparesCentre);
    // The bomb's area: so many cells to each side, without the corners.
    static constexpr int bombRadius = 2;
    void BlastArea(Square& centre, bool sparesCentre);
    // The small cross from which a propeller takes off.
    void BlastCross(Square& centre, bool sparesCentre);
    // The blast destroys the piece on a cell, or else hits the cell.
    void Hit(Square& square, Square& centre, eBlastType blastType, bool sparesCentre = false);
    // The same for a blast that has only so far to go.
    void HitFrom(float distance, Square& square, Square& centre, eBlastType blastType, bool sparesCentre = false);
    // The piece that a blast would destroy; nullptr when it would hit the cell.
    Item* VictimOn(const Square& square) const;

    // A blast passes the piece, which wobbles.
    void PowerupReflection(Item& item, const Square& centre, eBlastType blastType);
    // The blast passes all pieces around a cell, but for the corners.
    void ReflectAround(const Square& centre, int radius, eBlastType blastType);

private:
    std::vector<Square*> Lines(const Square& centre, bool horizontal, int depth);
    void Charge(Item& target, ItemsTypes toType);
    Routine RayGlowDetonate(std::shared_ptr<int> raysLeft, WeakRef<Square> from, WeakRef<Item> target, int indx,
                            ItemsTypes toType);

    LevelManager& level;
};

}  // namespace brisklane
