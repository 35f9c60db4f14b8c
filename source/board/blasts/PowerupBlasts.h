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
    void DestroyPropeller(Item& item, eBlastType blastType = eBlastType::none);
    // The whole show of a rainbow that fires, rays included. Runs inside the piece's destruction.
    Routine DetonateRainbow(Item& item);

    void PowerupReflection(Item& item, Square* blastSq, eBlastType blastType);
    void ClearBlastParams(Item& item);

private:
    LevelManager& level;
};

}  // namespace brisklane
