#pragma once

#include "engine/motion/Skeleton.h"

namespace brisklane {

// An icon that rests, and now and then does something to be noticed.
class UIIconAnimation : public engine::Component {
public:
    engine::WeakRef<engine::Skeleton> skeletonAnim;  // that of its own object, unless the scene sets another
    std::string idleAnimName;
    std::string actionAnimName;
    float provabilityPerc = 0.1f;  // of an action after each rest
    bool UseActionState = false;

    // Plays one once. What the figure does not have brings back what was there before SetSpecificAnimation.
    void SetAnimation(const std::string& name);
    // Rests in this way from now on, and does nothing else.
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
