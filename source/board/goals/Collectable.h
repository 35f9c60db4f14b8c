#pragma once

#include "engine/core/Geometry.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

struct Collectable {
    int targetIndx = -1;
    engine::Vec2 from;
    // If empty, the goal's own image flies.
    engine::Sprite sprite;
    // The scale of the image on the board. The board itself is also scaled down.
    float scale = 1;
    // Counts at once, without flying.
    bool bUseNoEffect = false;
};

}  // namespace brisklane
