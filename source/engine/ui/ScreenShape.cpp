#include "engine/ui/ScreenShape.h"

#include <algorithm>

#include "engine/draw/Display.h"
#include "engine/scene/Describe.h"

namespace engine {

DESCRIBE_COMPONENT(Landscape);
DESCRIBE_COMPONENT(Cover);

namespace {

// In units of the canvas. What lies beyond, at both sides, is left to the background.
constexpr float widest = 2720;

}  // namespace

bool Landscape::IsOn() { return Display::Size().x > Display::Size().y; }

void Landscape::LateUpdate() {
    if (!IsOn()) {
        if (!upright) return;
        Object().SetRect(*upright);
        if (scale != 1 || largest != 1) Object().SetScale(1);
        upright.reset();
        return;
    }
    const float outside = std::max(0.0f, (Object().Parent()->LocalRect().size.x - widest) / 2);
    if (upright && outside == beyond) return;
    if (!upright) upright = Object().GetRect();
    beyond = outside;
    const Vec2 shown = size == Vec2{} ? upright->size : size;
    Object().SetRect({anchor, anchor, pivot, at + Vec2{(1 - 2 * anchor.x) * beyond, 0}, shown});
    if (scale != 1 || largest != 1) Object().SetScale(scale * std::min(largest, 1 + beyond / shown.x));
}

void Cover::LateUpdate() {
    const Vec2 room = Object().Parent()->LocalRect().size;
    const float scale = std::max({room.x / part.x, room.y / part.y, 1.0f});
    if (scale != Object().Scale().x) Object().SetScale(scale);
}

}  // namespace engine
