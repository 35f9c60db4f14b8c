#include "engine/ui/ScreenShape.h"

#include <algorithm>

#include "engine/draw/Display.h"
#include "engine/scene/Describe.h"

namespace engine {

DESCRIBE_COMPONENT(Landscape);
DESCRIBE_COMPONENT(Cover);

bool Landscape::IsOn() { return Display::Size().x > Display::Size().y; }

void Landscape::LateUpdate() {
    if (IsOn() == upright.has_value()) return;
    if (upright) {
        Object().SetRect(*upright);
        upright.reset();
    } else {
        upright = Object().GetRect();
        Object().SetRect({anchor, anchor, pivot, at, size == Vec2{} ? upright->size : size});
    }
}

void Cover::LateUpdate() {
    const Vec2 room = Object().Parent()->LocalRect().size;
    const float scale = std::max({room.x / part.x, room.y / part.y, 1.0f});
    if (scale != Object().Scale().x) Object().SetScale(scale);
}

}  // namespace engine
