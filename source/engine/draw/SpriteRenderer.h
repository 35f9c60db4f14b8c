#pragma once

#include "engine/draw/Drawable.h"
#include "engine/draw/Sprite.h"

namespace engine {

// Shows a picture at its object's place, 100 of the picture's units to a unit of the world.
class SpriteRenderer : public Drawable {
public:
    Sprite sprite;
    Color color;
    bool flipX = false;
    bool flipY = false;
    bool additive = false;
    // In units, around the pivot; borders keep their size. The picture's own size when 0 0.
    Vec2 size;

    void Draw(Painter& painter) override;
};
BOOST_DESCRIBE_STRUCT(SpriteRenderer, (Drawable), (sprite, color, flipX, flipY, additive, size))

}  // namespace engine
