#pragma once

#include <set>

#include "engine/motion/AnimatedComponent.h"
#include "engine/motion/Playback.h"

namespace engine {

struct AnimatorPlan;

// A state machine for animations. Its states are in a file of content/animators. Each state plays a clip, either from a
// file or its own. Triggers start other states:
//
//     <animator clips="popup" unscaled="true">
//       <state name="Open" clip="open" end="OpenPopupEventComplete" next="Shown"/>
//       <state name="Shown"/>
//       <state name="Close" trigger="ClosePopup" end="FadeOut"><move stretch="0: 1, 0.2: 0"/></state>
//       <change from="Shown" to="Star" when="Won" fade="0.1"/>
//     </animator>
//
// Whenever its object is shown, the animator starts with the first state. The functions of a state (enter, exit, end)
// are called even if its clip is missing. A state without a length ends after a moment, and then keeps its last pose.
class Animator : public AnimatedComponent {
public:
    std::string states;  // name of the file
    float speed = 1;

    // A trigger stays set until a change uses it, or until the object is hidden. Triggers that the file doesn't contain
    // are ignored.
    void SetTrigger(const std::string& name);
    void ResetTrigger(const std::string& name);
    bool HasParameter(std::string_view name) const;

    const std::string& CurrentState() const;
    // Starts a state at once, even if no change leads to it.
    void Play(const std::string& state);
    // Like Play, but fades to the new state over 0.1 s.
    void CrossFade(const std::string& state);

    void Enabled() override;
    void Disabled() override;
    void Move(float seconds) override;

private:
    const AnimatorPlan& Plan() const;
    void Enter(int state, float fade = 0);
    void Leave();
    void TakeChanges();
    void GoTo(const std::string& state, float fade);

    mutable std::shared_ptr<const AnimatorPlan> plan;
    std::set<std::string, std::less<>> triggers;
    Playback playback;
    int current = 0;
    int entries = 0;
    bool inState = false;
};
BOOST_DESCRIBE_STRUCT(Animator, (AnimatedComponent), (states, speed, SetTrigger, ResetTrigger, Play, CrossFade))

}  // namespace engine
