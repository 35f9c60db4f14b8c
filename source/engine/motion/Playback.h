#pragma once

#include <memory>
#include <vector>

#include "engine/motion/AnimationClip.h"
#include "engine/motion/Property.h"

namespace engine {

constexpr float crossFadeSeconds = 0.1f;

// Plays a clip on an object. Its owner must call Advance.
class Playback {
public:
    // Replaces the current clip, and shows the first pose at once. The new clip fades in over `fade` seconds. Advance
    // makes its calls, which look for a component at `caller`, or at `root` if there is no caller.
    void Start(std::shared_ptr<const AnimationClip> clip, SceneObject& root, float fade = 0,
               SceneObject* caller = nullptr);
    // Stops the clip and removes its pose. Other changes to the object remain.
    void Stop();
    // Makes all calls that are due within this time, in order. Returns true once, when the clip ends.
    bool Advance(float seconds);
    // Like Stop, but Current() then returns `nullptr`.
    void Clear() { Stop(), clip = nullptr; }
    // Keeps the current pose. The clip never ends.
    void Pause() { playing = false; }

    void SetLooping(bool on) { looping = on; }
    bool IsLooping() const { return looping; }
    bool IsPlaying() const { return playing; }
    const std::shared_ptr<const AnimationClip>& Current() const { return clip; }
    float Time() const { return time; }

private:
    struct Moved {
        const AnimationClip::Move* move;
        Property property;
        Numbers before{};          // the value at the start of the fade
        int first = 0, count = 0;  // the numbers of the property that are animated
        int text = -1;             // index of the last text that was set
    };
    void Bind(const AnimationClip::Move& move);
    void Pose();
    bool MakeDueCalls(float until);
    void StartFadeOut();
    // Removes this fraction of the previous clip's pose.
    void FadeOutPose(float fraction);

    std::shared_ptr<const AnimationClip> clip;
    WeakRef<SceneObject> root, caller;
    float time = 0;
    float length = 0;
    bool playing = false;
    bool looping = false;
    long startFrame = 0;
    int starts = 0;
    std::size_t nextCall = 0;
    std::vector<Moved> moved;
    std::vector<Moved> fadingOut;
    float fade = 0, faded = 0;
};

}  // namespace engine
