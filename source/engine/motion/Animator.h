#pragma once

#include <set>

#include "engine/motion/AnimatedComponent.h"
#include "engine/motion/Playback.h"

namespace engine {

struct AnimatorPlan;

// Leads its object through the states of a file of content/animators. Each plays a clip, of a file or its own;
// triggers lead on:
//
//     <animator clips="popup" unscaled="true">
//       <state name="Open" clip="open" end="OpenPopupEventComplete" next="Shown"/>
//       <state name="Shown"/>
//       <state name="Close" trigger="ClosePopup" end="FadeOut"><move stretch="0: 1, 0.2: 0"/></state>
//       <change from="Shown" to="Star" when="Won" fade="0.1"/>
//     </animator>
//
// It begins with the first state whenever its object is shown. The calls of a state (enter, exit, end) come even when
// its clip is missing. A state without a length of its own lasts for a moment, then waits in its last pose.
class Animator : public AnimatedComponent {
public:
    std::string states;  // the file's name
    float speed = 1;

    // Stays set until a change uses it or the object is hidden. One that the file does not know is ignored.
    void SetTrigger(const std::string& name);
    void ResetTrigger(const std::string& name);
    bool HasParameter(std::string_view name) const;

    const std::string& CurrentState() const;
    // At once, whatever the changes say.
    void Play(const std::string& state);
    // Over a tenth of a second.
    void CrossFade(const std::string& state);
    // Back to the first state; what its clips added is gone, and later triggers work.
    void Rest();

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
    std::set<std::string, std::less<>> triggers;  // those that are set
    Playback playback;
    int current = 0;
    int entries = 0;
    bool inState = false;
};
BOOST_DESCRIBE_STRUCT(Animator, (AnimatedComponent), (states, speed, SetTrigger, ResetTrigger, Play, CrossFade, Rest))

}  // namespace engine
