/*
 * Draws a component's sprite through the painter, either in its own size or stretched to `size`
 * around the pivot.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/draw/Painter.h"
#include "engine/scene/Describe.h"

namespace engine {

DESCRIBE_COMPONENT(SpriteRenderer);

void SpriteRenderer::Draw(Painter& painter) {
    if (!sprite || color.a <= 0) return;
    Affine place = Object().WorldTransform();
    // Multiplied from the right, so it mirrors about the object's own origin, before any rotation.
    if (flipX) place = place * Affine{-1, 0, 0, 1, 0, 0};
    if (flipY) place = place * Affine{1, 0, 0, -1, 0, 0};
    const Paint paint = ToPaint(color);
    const Blend blend = additive ? Blend::Additive : Blend::Normal;
    if (size == Vec2())
        painter.Add(sprite, place, paint, blend);
    else
        painter.Add(sprite, Rect{-size * sprite.Pivot(), size}, place, paint, 0.01f, 1, FillFrom::Left, blend);
}

}  // namespace engine
