#pragma once

#include "engine/motion/Skeleton.h"

namespace brisklane {

// An icon that is idle most of the time. Now and then it plays an animation to attract attention.
class UIIconAnimation : public engine::Component {
public:
    engine::WeakRef<engine::Skeleton> skeletonAnim;  // default: the skeleton of its own object
    std::string idleAnimName;
    std::string actionAnimName;
    float provabilityPerc = 0.1f;  // the chance of an action after each idle animation, 0 to 1
    bool UseActionState = false;

    // Plays an animation once. If the skeleton doesn't have it, restores the settings from before
    // `SetSpecificAnimation`.
    void SetAnimation(const std::string& name);
    // Plays only this idle animation from now on.
    void SetSpecificAnimation(const std::string& name);

    void Start() override;
    void Update() override;

private:
    std::string defaultIdleAnim;
    bool defaultActionState = false;
};
BOOST_DESCRIBE_STRUCT(UIIconAnimation, (engine::Component),
                      (skeletonAnim, idleAnimName, actionAnimName, provabilityPerc, UseActionState, SetAnimation,
                       SetSpecificAnimation))

}  // namespace brisklane
