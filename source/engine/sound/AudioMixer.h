#pragma once

#include <cstddef>
#include <span>
#include <vector>

#include "engine/sound/AudioClip.h"

namespace engine {

// Sums up what all channels play. With a device it is the device that asks for the sound and so moves playing on;
// without one (headless, or no sound card) the frames do, in the clock's time, and nobody hears it.
class AudioMixer {
public:
    // False, with a log line, when there is no device: then everything goes on in silence.
    static bool OpenDevice();
    static void CloseDevice();
    // False without a device, and once the system has taken it away.
    static bool HasDevice();
    // For an app in the background.
    static void SetPaused(bool paused);

    // Plays on by as many frames as the span has room for, left and right in turn, and writes them there.
    static void Mix(std::span<float> output);
    // Plays on unheard. Part of every frame; does nothing while a device plays.
    static void Advance(double seconds);
};

// One clip at a time, once or in a loop, and any number of one-shots mixed with it, under one volume.
class AudioChannel {
public:
    AudioChannel();
    ~AudioChannel();
    AudioChannel(const AudioChannel&) = delete;
    AudioChannel& operator=(const AudioChannel&) = delete;

    // Takes the place of the clip that plays. `from` is a frame of it.
    void Play(const AudioClip& clip, std::size_t from = 0);
    // At another speed than 1 it sounds lower or higher too.
    void PlayOneShot(const AudioClip& clip, float scale, float speed = 1);
    void Stop();
    void SetPaused(bool paused);
    void SetVolume(float volume);
    void SetLoop(bool loop);
    // Whether the clip still plays, at whatever volume; one-shots don't count.
    bool IsPlaying() const;
    std::size_t OneShotCount() const;
    // The clip's next frame; 0 when none plays.
    std::size_t Position() const;

private:
    friend class AudioMixer;

    struct Playing {
        AudioClip clip;
        std::size_t length = 0;
        std::unique_ptr<AudioStream> stream;    // none when all samples are at hand
        std::span<const std::int16_t> samples;  // those at hand
        std::size_t samplesFrom = 0;            // the frame that they begin with
        bool isOneShot = false;
        float scale = 1;
        float speed = 1;
        std::size_t frame = 0;
        double past = 0;  // how far it is on the way to the next frame; 0 at speed 1
        float gain = 0;   // follows the volume within a few milliseconds, since a jump would click
        bool isEnding = false;

        const std::int16_t* Frame();
        // Moves on by as many frames of the output.
        void Advance(std::size_t frames);
    };

    void Begin(Playing next);
    void End(bool oneShotsToo);
    void MixInto(std::span<float> output);
    void Skip(std::size_t frames);

    std::vector<Playing> playing;
    float volume = 1;
    bool loop = false;
    bool paused = false;
};

}  // namespace engine
