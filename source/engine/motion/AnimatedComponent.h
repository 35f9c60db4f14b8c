#pragma once

#include "engine/scene/Component.h"

namespace engine {

// A component that moves something in the motion step of every frame, behind the tweens. A class that overrides
// Enabled calls this one's as well.
class AnimatedComponent : public Component {
public:
    // Goes on while the game's time stands still or runs at another pace: for popups, menus and the loading screen.
    bool unscaled = false;

    virtual void Move(float seconds) = 0;
    void Enabled() override;
};
BOOST_DESCRIBE_STRUCT(AnimatedComponent, (), (unscaled))

}  // namespace engine
