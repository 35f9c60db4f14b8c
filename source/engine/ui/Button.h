#pragma once

#include "engine/core/Event.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Control.h"

namespace engine {

// Does something when it is tapped. It gives way under the finger and springs back.
class Button : public Control {
public:
    // Who hears of it: the scene file's call first, then the code's listeners.
    NamedCall press;
    Event<> pressed;
    // The part of its size that is left under the finger; 1 for a button that stands still.
    float squeeze = 0.92f;

    void TouchBegan(Vec2 point) override;
    void TouchEnded() override;
    void Clicked() override;
    void Update() override;
    void Disabled() override;

private:
    void Show(float newPart);

    bool isDown = false;
    float part = 1;
    float speed = 0;
    Vec2 rest;   // its scale without the squeeze
    Vec2 shown;  // as it was set last: another one means that somebody else changed it
};
BOOST_DESCRIBE_STRUCT(Button, (Control), (press, squeeze))

}  // namespace engine
