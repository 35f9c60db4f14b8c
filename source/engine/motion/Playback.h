#pragma once

#include <memory>
#include <vector>

#include "engine/motion/AnimationClip.h"
#include "engine/motion/Property.h"

namespace engine {

// A clip at work on an object. Its owner says how time passes.
class Playback {
public:
    // Replaces what plays. Loops as the clip says. Its first pose is taken at once, its calls come with the frames; it
    // has faded in after `fade` seconds.
    // `caller` is where its calls begin to look for an answer, if not at `root`.
    void Start(std::shared_ptr<const AnimationClip> clip, SceneObject& root, float fade = 0,
               SceneObject* caller = nullptr);
    // The object stays where it is, without its pose.
    void Stop();
    // Makes the calls that fall into this time, each once and in order. True when the clip came to its end.
    bool Advance(float seconds);
    // The same, and Current() is none.
    void Clear() { Stop(), clip = nullptr; }
    // Keeps the pose; the clip is never finished.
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
        Numbers before{};          // where the fade begins
        int first = 0, count = 0;  // which of the property's numbers
        int text = -1;             // the key that was shown last
    };
    void Bind(const AnimationClip::Move& move);
    void Pose();
    bool CallDue(float until);
    void LeavePose();
    // Takes back the pose that the clip before this one has left.
    void LetGo(float part);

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
    std::vector<Moved> leaving;
    float fade = 0, faded = 0;
};

}  // namespace engine
