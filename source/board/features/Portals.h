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
    void CreateImages();
    // Animates one end of a portal because a piece passes it.
    void ShowPass(Cell end);

private:
    void CreateEnd(Coord at, bool entry);

    LevelManager& level;
    std::map<Cell, WeakRef<Skeleton>> ends;
};

}  // namespace brisklane
