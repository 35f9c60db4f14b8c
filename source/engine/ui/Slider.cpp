/*
 * Keeps a value inside a range and shows it as the fill of a bar and the anchor of a handle.
 * Touches become a fraction of the handle's parent, or of the slider itself without one, and go
 * through SetValue like values set by code.
 */
#include "engine/ui/Slider.h"

#include <algorithm>

#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"

namespace engine {

DESCRIBE_COMPONENT(Slider);

void Slider::Wake() { SetRange(min, max); }

float Slider::Fraction() const { return max > min ? (value - min) / (max - min) : 0; }

void Slider::SetRange(float newMin, float newMax) {
    min = newMin;
    max = std::max(newMin, newMax);
    SetValue(value);
    // Needed even if SetValue returned early: 5 in 0 to 10 stays 5 in 0 to 20, but its fraction
    // drops from 0.5 to 0.25.
    Show();
}

void Slider::SetValue(float newValue) {
    newValue = std::clamp(newValue, min, max);
    if (newValue == value) return;
    value = newValue;
    Show();
    // The call below may destroy this slider, so the event is raised only if it still exists.
    const WeakRef<Slider> self(this);
    if (!change.IsEmpty()) change.Call(Object(), fmt::format("{}", value));
    if (self) changed(value);
}

void Slider::Show() {
    if (bar) bar->fill = Fraction();
    if (!handle) return;
    AnchoredRect place = handle->GetRect();
    place.anchorMin.x = place.anchorMax.x = Fraction();
    handle->SetRect(place);
}

void Slider::TouchBegan(Vec2 point) { TouchMoved(point); }

void Slider::TouchMoved(Vec2 point) {
    const SceneObject& path = handle && handle->Parent() ? *handle->Parent() : Object();
    const Rect rect = path.LocalRect();
    if (rect.size.x <= 0) return;
    SetValue(min + (max - min) * std::clamp((path.ToLocal(point).x - rect.position.x) / rect.size.x, 0.0f, 1.0f));
}

}  // namespace engine
