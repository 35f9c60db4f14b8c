#pragma once

#include "engine/core/Event.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Control.h"

namespace engine {

// Calls functions when it is tapped. It shrinks under the finger and springs back.
class Button : public Control {
public:
    // The function from the scene file is called first, and then the listeners that were added by code.
    NamedCall press;
    Event<> pressed;
    // The scale of the button while it is pressed, or 1 if it doesn't shrink.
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
    Vec2 rest;   // scale without the squeeze
    Vec2 shown;  // the scale set last; a different one was set by other code
};
BOOST_DESCRIBE_STRUCT(Button, (Control), (press, squeeze))

}  // namespace engine
