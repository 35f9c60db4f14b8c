#pragma once

#include <map>

#include "board/pieces/Square.h"
#include "engine/motion/Skeleton.h"

namespace brisklane {

// The images of the portals, which pieces enter in one cell and leave in another. The rules read the positions of
// portals from `BoardData`.
class PortalManager {
public:
    explicit PortalManager(LevelManager& level) : level(level) {}

    void LoadPortals() { ends.clear(); }
    void CreatePictures();
    // Animates this end of a portal because a piece passes it. Pieces pass the entry first, then the exit.
    void ShowPass(Cell end);

private:
    void CreateEnd(Coord at, bool entry);

    LevelManager& level;
    // The ends of all visible portals, by cell.
    std::map<Cell, WeakRef<Skeleton>> ends;
};

}  // namespace brisklane
