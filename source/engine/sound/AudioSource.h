#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"

namespace engine {

// Plays a clip, and one-shots beside it. Volume 0 plays on unheard; playing no clip is silence. Hiding it stops it.
class AudioSource : public Component {
public:
    const AudioClip& Clip() const { return clip; }
    // Heard from the next Play on.
    void SetClip(AudioClip next);
    float Volume() const { return volume; }
    void SetVolume(float level);
    void SetLoop(bool on);

    // From the beginning, or from a frame of the clip; a paused clip goes on where it stood.
    void Play(std::size_t from = 0);
    // Overlapping ones mix; `scale` is multiplied with the volume.
    void PlayOneShot(const AudioClip& shot, float scale = 1, float speed = 1);
    // The one-shots too.
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const { return channel.IsPlaying(); }
    // The next frame of the clip that plays, for a later Play.
    std::size_t Position() const { return channel.Position(); }
    // One-shots that still sound.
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
