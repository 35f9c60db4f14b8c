#pragma once

#include "engine/core/Geometry.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

// Something that counts for a goal and flies there.
struct Collectable {
    int targetIndx = -1;
    engine::Vec2 from;
    // The goal's own picture when there is none.
    engine::Sprite sprite;
    // Of the picture on the board, where its field makes it smaller.
    float scale = 1;
    // Counts at once, without a flight.
    bool bUseNoEffect = false;
};

}  // namespace brisklane
