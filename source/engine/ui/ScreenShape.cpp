/*
 * Adapts rectangles to the shape of the screen. An override puts its own rectangle in place while
 * isOn holds, and the saved one back afterwards. Cover enlarges its object until `part` fills the
 * parent.
 */
#include "engine/ui/ScreenShape.h"

#include <algorithm>

#include "engine/draw/Display.h"
#include "engine/scene/Describe.h"

namespace engine {

DESCRIBE_COMPONENT(Landscape);
DESCRIBE_COMPONENT(Tall);
DESCRIBE_COMPONENT(Cover);

// In units of the canvas. On wider screens, only the background fills the rest.
constexpr float widest = 2720;
// Less than 2, because the system bars of a phone may take some of its height.
constexpr float tall = 1.95f;

bool Landscape::IsOn() { return Display::Size().x > Display::Size().y; }
bool Tall::IsOn() { return Display::Size().y >= tall * Display::Size().x; }

void RectOverride::LateUpdate() {
    if (!isOn()) return Restore();
    // The space on each side beyond the widest layout: a parent 3120 wide gives 200.
    const float outside = std::max(0.0f, (Object().Parent()->LocalRect().size.x - widest) / 2);
    if (original && outside == beyond) return;
    if (!original) {
        // Another override may be applied, so it is undone before the original is saved.
        for (const auto& component : Object().Components())
            if (auto* other = dynamic_cast<RectOverride*>(component.get())) other->Restore();
        original = {Object().GetRect(), Object().Scale()};
    }
    beyond = outside;
    const Vec2 shown = size == Vec2{} ? original->rect.size : size;
    // Moves towards the middle: with 200 beyond, by 200 at the left edge, -200 at the right and 0
    // in the centre.
    const float inwards = nearMiddle ? (1 - 2 * anchor.x) * beyond : 0;
    Object().SetRect({anchor, anchor, pivot, at + Vec2{inwards, 0}, shown});
    if (scale != 1 || largest != 1) Object().SetScale(scale * std::min(largest, 1 + beyond / shown.x));
}

void RectOverride::Restore() {
    if (!original) return;
    Object().SetRect(original->rect);
    Object().SetScale(original->scale);
    original.reset();
}

void Cover::LateUpdate() {
    const Vec2 available = Object().Parent()->LocalRect().size;
    // The larger factor covers both directions, and the 1 prevents shrinking.
    const float scale = std::max({available.x / part.x, available.y / part.y, 1.0f});
    if (scale != Object().Scale().x) Object().SetScale(scale);
}

}  // namespace engine
