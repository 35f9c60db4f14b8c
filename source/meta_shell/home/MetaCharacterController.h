#pragma once

#include <boost/describe/enum.hpp>

#include "engine/motion/Skeleton.h"
#include "engine/scene/SceneSingleton.h"
#include "game/config/records/TaskSet.h"

namespace brisklane {

using namespace engine;

BOOST_DEFINE_ENUM_CLASS(CharacterStates, Idle, LowerPartAction, MidPartAction, HighPartAction, Exit, Enter,
                        AreaComplete)

// The gardener at the hub. She has many idle animations, reaches for what is being built, leaves during dialogues, and
// celebrates a finished area.
class MetaCharacterController : public SceneInstance<MetaCharacterController, Duplicate::DestroyOldObject> {
public:
    // Interrupts the current animation. Returns the length of the new one, in seconds.
    float SetState(CharacterStates state, eTaskHAlignment hAlignment = eTaskHAlignment::None);
    CharacterStates MyState() const { return myState; }
    void SetDefaultIdle() { SetState(CharacterStates::Idle); }
    // Lets the gardener walk to one of her places. With `None`, she stays where she is.
    void HorizontalAignment(eTaskHAlignment alignment);
    // Called when the player taps the gardener. She waves if she is idle.
    void Greet();

    WeakRef<Skeleton> animator;
    WeakRef<Skeleton> walker;  // replaces `animator` while she walks
    WeakRef<SceneObject> leftAnchorPos, centerAnchorPos, rightAnchorPos;

    // Also restarts her idle animations after a popup or dialogue, because hiding her ends all routines.
    void Enabled() override { SetDefaultIdle(); }

private:
    float Play(const std::string& animation, bool loop = false);
    void SetIdle();
    Routine SetNextIdleAnim(double wait);
    Routine SetIdleRare(std::string animation);
    // Continues a reach after `begins` seconds. Plays `hold`, then `back` while the gardener returns to the centre.
    Routine Reach(double begins, std::string hold, std::string back);
    // The gardener sets out after `delay` seconds, and arrives after `seconds`. She turns before and afterwards.
    void WalkTo(Vec2 place, float seconds, float delay);
    void ShowWalking(bool walks);
    Vec2 PlaceBesideWindow() const;

    CharacterStates myState = CharacterStates::Idle;
};
BOOST_DESCRIBE_STRUCT(MetaCharacterController, (Component),
                      (animator, walker, leftAnchorPos, centerAnchorPos, rightAnchorPos, Greet))

}  // namespace brisklane
