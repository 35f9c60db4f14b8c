#include "board/pieces/Outline.h"

#include "engine/draw/SpriteRenderer.h"

namespace brisklane {

std::vector<Ref<SceneObject>> DrawOutline(const std::vector<Square*>& squares,
                                          const std::function<bool(const Square&)>& isInside, const OutlineLook& look) {
    std::vector<Ref<SceneObject>> parts;
    for (Square* square : squares) {
        const auto inside = [&](int colDelta, int rowDelta) {
            const Square* neighbour = square->GetNeighbor(colDelta, rowDelta);
            return neighbour && isInside(*neighbour);
        };
        const auto add = [&](const char* sprite, float degrees) {
            SceneObject& object = SceneObject::Create("Outline", &square->Object());
            object.SetRotation(degrees);
            auto& renderer = object.Add<SpriteRenderer>();
            renderer.sprite = sprite;
            renderer.order = look.order;
            renderer.layer = look.layer;
            parts.emplace_back(&object);
        };
        const bool left = inside(-1, 0), right = inside(1, 0), above = inside(0, -1), below = inside(0, 1);
        if (!isInside(*square)) {
            if (left && above) add(look.inner, 180);
            if (right && above) add(look.inner, 90);
            if (left && below) add(look.inner, -90);
            if (right && below) add(look.inner, 0);
            continue;
        }
        const bool leftAbove = inside(-1, -1), rightAbove = inside(1, -1);
        const bool leftBelow = inside(-1, 1), rightBelow = inside(1, 1);
        if (!left && !above && !leftAbove) add(look.outer, 0);
        if (!right && !above && !rightAbove) add(look.outer, -90);
        if (!left && !below && !leftBelow) add(look.outer, 90);
        if (!right && !below && !rightBelow) add(look.outer, 180);
        if (!left && !leftAbove && above) add(look.straight, 90);
        if (!above && !rightAbove && right) add(look.straight, 0);
        if (!right && !rightBelow && below) add(look.straight, -90);
        if (!below && !leftBelow && left) add(look.straight, 180);
    }
    return parts;
}

}  // namespace brisklane
