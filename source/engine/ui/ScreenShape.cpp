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
// Less than 2, because the system bars of a phone may take some of its height
constexpr float tall = 1.95f;

bool Landscape::IsOn() { return Display::Size().x > Display::Size().y; }
bool Tall::IsOn() { return Display::Size().y >= tall * Display::Size().x; }

void ShapedPlace::LateUpdate() {
    if (!isOn()) return PutBack();
    const float outside = std::max(0.0f, (Object().Parent()->LocalRect().size.x - widest) / 2);
    if (usual && outside == beyond) return;
    if (!usual) {
        for (const auto& component : Object().Components())
            if (auto* other = dynamic_cast<ShapedPlace*>(component.get())) other->PutBack();
        usual = {Object().GetRect(), Object().Scale()};
    }
    beyond = outside;
    const Vec2 shown = size == Vec2{} ? usual->rect.size : size;
    const float inwards = nearMiddle ? (1 - 2 * anchor.x) * beyond : 0;
    Object().SetRect({anchor, anchor, pivot, at + Vec2{inwards, 0}, shown});
    if (scale != 1 || largest != 1) Object().SetScale(scale * std::min(largest, 1 + beyond / shown.x));
}

void ShapedPlace::PutBack() {
    if (!usual) return;
    Object().SetRect(usual->rect);
    Object().SetScale(usual->scale);
    usual.reset();
}

void Cover::LateUpdate() {
    const Vec2 room = Object().Parent()->LocalRect().size;
    const float scale = std::max({room.x / part.x, room.y / part.y, 1.0f});
    if (scale != Object().Scale().x) Object().SetScale(scale);
}

}  // namespace engine
