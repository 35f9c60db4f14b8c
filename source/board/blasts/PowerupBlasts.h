#pragma once

#include <memory>
#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

class PowerupBlasts {
public:
    explicit PowerupBlasts(LevelManager& level) : level(level) {}

    bool IsDestroyedByNearbyExplosion(const Item& item) const;

    // Fires a power-up in its cell. `blastType` is the blast that set it off, or `none`. Does nothing for a pinwheel:
    // call `DetonateRainbow` instead.
    void Fire(Item& item, eBlastType blastType);
    // Fires the power-up that a propeller has carried to this cell.
    void FireCarried(Square& target, ItemsTypes carried);

    // Clears the piece's row and `plusNeighbourDepth` rows on each side. A dry run only returns the cells.
    std::vector<Square*> DestroyHorizontal(Item& item, int plusNeighbourDepth, bool dryRun,
                                           eBlastType blastType = eBlastType::none);
    std::vector<Square*> DestroyVertical(Item& item, int plusNeighbourDepth, bool dryRun,
                                         eBlastType blastType = eBlastType::none);
    void DestroyTNT(Item& item);
    // Sends a ray to every plain piece of one colour, and destroys them all at once. `partner` is the piece with which
    // the pinwheel was swapped. A plain partner chooses the colour; otherwise, it is the most common one. If the
    // partner is a power-up, the pieces turn into it before they fire.
    Routine DetonateRainbow(WeakRef<Item> rainbow, WeakRef<Item> partner);
    std::vector<Item*> PiecesOfColor(int color) const;

    // --- parts of blasts, also used for pairs of power-ups and for propellers that carry one
    // Clears a cell's row or column, and `depth` lines on each side.
    std::vector<Square*> BlastLines(Square& centre, bool horizontal, int depth, bool sparesCentre);
    // The reach of a bomb or a TNT in cells, not counting the corners of this area.
    static constexpr int bombRadius = 2;
    void BlastArea(Square& centre, bool sparesCentre);
    // Clears a cell and its direct neighbours, as a propeller does when it takes off.
    void BlastCross(Square& centre, bool sparesCentre);
    // Destroys the piece in a cell, or hits the cell itself if no piece there can be destroyed. With
    // `sparesCentre`, the cell where the blast starts is only affected if it contains such a piece.
    void Hit(Square& square, Square& centre, eBlastType blastType, bool sparesCentre = false);
    // Like `Hit`, but for a blast that travels the given distance to the cell.
    void HitFrom(float distance, Square& square, Square& centre, eBlastType blastType, bool sparesCentre = false);
    // The piece that a blast would destroy, or `nullptr` if it would hit the cell itself.
    Item* VictimOn(const Square& square) const;

    // Makes a piece wobble when the blast passes it.
    void PowerupReflection(Item& item, const Square& centre, eBlastType blastType);
    // Makes all pieces within `radius` cells wobble, except in the corners.
    void ReflectAround(const Square& centre, int radius, eBlastType blastType);

private:
    std::vector<Square*> Lines(const Square& centre, bool horizontal, int depth);
    void TurnIntoPowerup(Item& target, ItemsTypes toType);
    Routine RayGlowDetonate(std::shared_ptr<int> raysLeft, WeakRef<Square> from, WeakRef<Item> target, int indx,
                            ItemsTypes toType);

    LevelManager& level;
};

}  // namespace brisklane
