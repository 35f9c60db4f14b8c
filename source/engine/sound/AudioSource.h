#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"

namespace engine {

// Plays a clip, and one-shots at the same time. At volume 0, playback continues silently. Hiding the object stops it.
class AudioSource : public Component {
public:
    const AudioClip& Clip() const { return clip; }
    // Takes effect with the next Play.
    void SetClip(AudioClip next);
    float Volume() const { return volume; }
    void SetVolume(float level);
    void SetLoop(bool on);

    // Starts at the beginning, or at this frame of the clip. If the clip is paused, resumes it instead.
    void Play(std::size_t from = 0);
    // Several one-shots can play at the same time. `scale` is multiplied by the volume.
    void PlayOneShot(const AudioClip& shot, float scale = 1, float speed = 1);
    // Also stops all one-shots.
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const { return channel.IsPlaying(); }
    // The next frame of the clip. Pass it to Play to continue there later.
    std::size_t Position() const { return channel.Position(); }
    std::size_t OneShotCount() const { return channel.OneShotCount(); }

    void Wake() override;
    void Disabled() override { Stop(); }

private:
    AudioClip clip;
    float volume = 1;
    bool loop = false;
    bool paused = false;
    AudioChannel channel;

    BOOST_DESCRIBE_CLASS(AudioSource, (Component), (), (), (clip, volume, loop))
};

}  // namespace engine
