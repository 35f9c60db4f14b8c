#pragma once

#include <functional>
#include <vector>

#include "board/pieces/Square.h"

namespace brisklane {

// The pictures of a border, and where they lie among the board's layers.
struct OutlineLook {
    const char* outer;
    const char* straight;
    const char* inner;
    int order;
    const char* layer = "Default";
    // Whether one line runs around cells that only touch at a corner, or one around each.
    bool joinsCorners = true;
};

// Draws a border around the cells that lie inside. Gives its parts, each below its cell.
std::vector<WeakRef<SceneObject>> DrawOutline(const std::vector<Square*>& squares,
                                              const std::function<bool(const Square&)>& isInside,
                                              const OutlineLook& look);

class LevelView;
// Marks where the board ends by a line of its own, within its outermost cells and around its holes.
void GenerateOutline(const LevelView& level);

}  // namespace brisklane
