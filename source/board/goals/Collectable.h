#pragma once

#include "engine/core/Geometry.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

// Something that counts for a goal and flies there.
struct Collectable {
    int targetIndx = -1;
    engine::Vec2 from;
    // What is seen flying; the goal's own picture where this is none.
    engine::Sprite sprite;
    // The picture's scale within the board, which is itself drawn smaller.
    float scale = 1;
    // Counts at once, without a flight.
    bool bUseNoEffect = false;
};

}  // namespace brisklane
