#pragma once

#include <map>

#include "engine/motion/AnimatedComponent.h"
#include "engine/motion/Playback.h"

namespace engine {

// Plays clips on its object, one at a time. They pause while the object is hidden.
class ClipPlayer : public AnimatedComponent {
public:
    // Files of content/clips. Their clips can be played by name alone.
    std::vector<std::string> clips;
    // The clip that starts whenever the object is shown.
    std::string autoPlay;
    float speed = 1;

    // If the clip is missing, logs this once and ends after a moment.
    void Play(const std::string& name);
    // Like Play, but fades to the new clip over 0.1 s.
    void CrossFade(const std::string& name);
    void Stop();
    // Stops, and shows the first pose of a clip.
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
