#pragma once

#include <map>

#include "engine/motion/AnimatedComponent.h"
#include "engine/motion/Playback.h"

namespace engine {

// Plays clips on its object, one at a time. While it is hidden they wait.
class ClipPlayer : public AnimatedComponent {
public:
    // Files of content/clips whose clips it knows by their bare names.
    std::vector<std::string> clips;
    // Begins whenever the object is shown.
    std::string autoPlay;
    float speed = 1;

    // A missing clip is logged once and is over after a moment.
    void Play(const std::string& name);
    // Over a tenth of a second.
    void CrossFade(const std::string& name);
    void Stop();
    // Stops, and takes the clip's first pose.
    void Sample(const std::string& name);

    void Add(AnimationClip clip);
    bool Has(const std::string& name) const;
    float Length(const std::string& name) const;
    bool IsPlaying() const { return playback.IsPlaying(); }
    bool IsPlaying(const std::string& name) const;

    void Enabled() override;
    void Move(float seconds) override;

private:
    std::shared_ptr<const AnimationClip> Find(const std::string& name) const;
    void Begin(const std::string& name, float fade);

    std::map<std::string, std::shared_ptr<const AnimationClip>> added;
    Playback playback;
    std::string current;
};
BOOST_DESCRIBE_STRUCT(ClipPlayer, (AnimatedComponent), (clips, autoPlay, speed, Play, CrossFade, Stop, Sample))

}  // namespace engine
