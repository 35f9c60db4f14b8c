#pragma once

#include <map>

#include "board/pieces/Square.h"
#include "engine/motion/Skeleton.h"

namespace brisklane {

// Pieces fall in at one cell and out at another. The rules read the ends from the board's data; here is what is seen.
class PortalManager {
public:
    explicit PortalManager(LevelManager& level) : level(level) {}

    void LoadPortals() { ends.clear(); }
    void CreatePictures();
    // A piece passes this end of a portal: first the entry, then the exit.
    void ShowPass(Cell end);

private:
    void CreateEnd(Coord at, bool entry);

    LevelManager& level;
    // The pictures of the portals that can be seen, by the cells of their ends.
    std::map<Cell, WeakRef<Skeleton>> ends;
};

}  // namespace brisklane
