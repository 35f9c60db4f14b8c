#pragma once

#include "engine/core/Event.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Control.h"

namespace engine {

// A value between two others, set by the finger or, not interactable, only shown. Set the range before the value: it is
// kept inside.
class Slider : public Control {
    BOOST_DESCRIBE_CLASS(Slider, (Control), (change, bar, handle), (), (min, max, value))
public:
    NamedCall change;
    Event<float> changed;
    // Filled up to the value.
    WeakRef<Image> bar;
    // Its anchor moves along its parent.
    WeakRef<SceneObject> handle;

    float Min() const { return min; }
    float Max() const { return max; }
    float Value() const { return value; }
    void SetRange(float newMin, float newMax);
    void SetMax(float newMax) { SetRange(min, newMax); }
    void SetValue(float newValue);
    // 0 to 1 of its range.
    float Part() const;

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
