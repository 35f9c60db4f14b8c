#pragma once

#include "engine/scene/Component.h"

namespace engine {

// A component that moves something in the Motion step of each frame, after the tweens. If a class overrides Enabled, it
// must also call the function of this class.
class AnimatedComponent : public Component {
public:
    // True if it also moves while game time is paused. Use this for popups, menus and the loading screen.
    bool unscaled = false;

    virtual void Move(float seconds) = 0;
    void Enabled() override;
};
BOOST_DESCRIBE_STRUCT(AnimatedComponent, (), (unscaled))

}  // namespace engine
