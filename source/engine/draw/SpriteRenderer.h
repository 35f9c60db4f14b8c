#pragma once

#include "engine/draw/Drawable.h"
#include "engine/draw/Sprite.h"

namespace engine {

// Draws a sprite at its object's position. 100 units of the sprite are one world unit.
class SpriteRenderer : public Drawable {
public:
    Sprite sprite;
    Color color;
    bool flipX = false;
    bool flipY = false;
    bool additive = false;
    // The size in world units, around the pivot. Borders keep their size. If it is (0, 0), the sprite has its own size.
    Vec2 size;

    void Draw(Painter& painter) override;
};
BOOST_DESCRIBE_STRUCT(SpriteRenderer, (Drawable), (sprite, color, flipX, flipY, additive, size))

}  // namespace engine
