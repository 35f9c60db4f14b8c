#pragma once

#include "engine/core/Event.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Control.h"

namespace engine {

// A value in a range. The player can change it if the slider is interactable. Set the range before the value, because
// the value is limited to it.
class Slider : public Control {
    BOOST_DESCRIBE_CLASS(Slider, (Control), (change, bar, handle), (), (min, max, value))
public:
    NamedCall change;
    Event<float> changed;
    // Filled up to the current value.
    WeakRef<Image> bar;
    // Moves along its parent by its anchor.
    WeakRef<SceneObject> handle;

    float Max() const { return max; }
    float Value() const { return value; }
    void SetRange(float newMin, float newMax);
    void SetMax(float newMax) { SetRange(min, newMax); }
    void SetValue(float newValue);
    // The value as a fraction of its range, from 0 to 1.
    float Fraction() const;

    void Wake() override;
    void TouchBegan(Vec2 point) override;
    void TouchMoved(Vec2 point) override;
    bool TakesDrags() const override { return true; }
    bool CatchesTouches() const override { return interactable; }

private:
    void Show();
    float min = 0;
    float max = 1;
    float value = 0;
};

}  // namespace engine
