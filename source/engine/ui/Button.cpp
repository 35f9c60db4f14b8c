/*
 * Scales a button with a damped spring. Touches only set a flag; Update then moves the scale
 * towards the squeezed or full size frame by frame until it rests, and Show applies it to the
 * object.
 */
#include "engine/ui/Button.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Describe.h"

namespace engine {

DESCRIBE_COMPONENT(Button);

constexpr float stiffness = 900;
constexpr float damping = 28;

void Button::TouchBegan(Vec2) { isDown = true; }
void Button::TouchEnded() { isDown = false; }

void Button::Clicked() {
    // The called function may destroy this button, so it is checked before the listeners are told.
    const WeakRef<Button> self(this);
    LogInfo("{} clicked", Object().name);
    if (!press.IsEmpty()) press.Call(Object());
    if (self) pressed();
}

void Button::Update() {
    const float wanted = isDown ? squeeze : 1;
    if (part == wanted && speed == 0) return;
    // Use small steps, because the spring gets out of control with large ones.
    float left = std::min(Clock::UnscaledFrameTime(), 0.1f);
    while (left > 0) {
        const float step = std::min(left, 0.008f);
        speed += ((wanted - part) * stiffness - speed * damping) * step;
        part += speed * step;
        left -= step;
    }
    const bool rests = std::abs(part - wanted) < 0.001f && std::abs(speed) < 0.02f;
    if (rests) speed = 0;
    Show(rests ? wanted : part);
}

void Button::Show(float newPart) {
    const Vec2 now = Object().Scale();
    // A scale that wasn't set here becomes the new unsqueezed scale.
    if (now != shown) rest = now;
    part = newPart;
    shown = part == 1 ? rest : rest * part;
    Object().SetScale(shown);
}

void Button::Disabled() {
    isDown = false;
    speed = 0;
    if (part != 1) Show(1);
}

}  // namespace engine
