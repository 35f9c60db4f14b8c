#pragma once

#include <boost/describe/enum.hpp>

#include "engine/motion/Skeleton.h"
#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TaskSet.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(CharacterStates, Idle, LowerPartAction, MidPartAction, HighPartAction, Exit, Enter,
                        AreaComplete)

// The gardener at home. She rests in many ways, reaches for what is built, leaves while others talk, and cheers for a
// finished area.
class MetaCharacterController : public SceneInstance<MetaCharacterController, Duplicate::Replaces> {
public:
    // Ends whatever she did. Answers the length in seconds of what she begins.
    float SetState(CharacterStates state, eTaskHAlignment hAlignment = eTaskHAlignment::None);
    CharacterStates MyState() const { return myState; }
    void SetDefaultIdle() { SetState(CharacterStates::Idle); }
    // Walks to one of her places; with None she stays.
    void HorizontalAignment(eTaskHAlignment alignment);
    // Waves to whoever taps her while she has nothing to do.
    void Greet();

    WeakRef<Skeleton> animator;
    WeakRef<SceneObject> leftAnchorPos, centerAnchorPos, rightAnchorPos;

    void Start() override { SetDefaultIdle(); }

private:
    float Play(const std::string& animation, bool loop = false);
    void SetIdle();
    Routine SetNextIdleAnim(double wait);
    Routine SetIdleRare(std::string animation);
    // What follows once she has begun to reach, after `begins` seconds: the animation `hold`, then `back` to the
    // centre.
    Routine Reach(double begins, std::string hold, std::string back);
    Routine Move(Vec2 to);

    CharacterStates myState = CharacterStates::Idle;
};
BOOST_DESCRIBE_STRUCT(MetaCharacterController, (Component),
                      (animator, leftAnchorPos, centerAnchorPos, rightAnchorPos, Greet))

}  // namespace brisklane
