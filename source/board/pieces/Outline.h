#pragma once

#include <functional>
#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

struct OutlineLook {
    const char* outer;
    const char* straight;
    const char* inner;
    int order;
    const char* layer = "Default";
    // True if cells that only touch at a corner share one border. False if each has its own.
    bool joinsCorners = true;
};

// Draws a border around the cells for which `isInside` returns true. Returns its parts, which are children of their
// cells.
std::vector<WeakRef<SceneObject>> DrawOutline(const std::vector<Square*>& squares,
                                              const std::function<bool(const Square&)>& isInside,
                                              const OutlineLook& look);

class LevelView;
// Draws a line along the edge of the board: inside its outermost cells, and around its holes.
void GenerateOutline(const LevelView& level);

}  // namespace brisklane
