#pragma once

#include <cstddef>
#include <span>
#include <vector>

#include "engine/sound/AudioClip.h"

namespace engine {

// Mixes the sounds of all channels. An audio device requests the sound, and thereby advances playback. Without a device
// (headless, or no sound card), the frames advance playback silently.
class AudioMixer {
public:
    // Returns false and logs the reason if there is no device. The game then continues without sound.
    static bool OpenDevice();
    static void CloseDevice();
    // False if there is no device, or if the system has taken it away.
    static bool HasDevice();
    // Call this when the app goes to the background, and when it returns.
    static void SetPaused(bool paused);

    // Fills the span with the next samples, alternating between left and right.
    static void Mix(std::span<float> output);
    // Advances playback without any sound. Called once per frame. Does nothing while there is a device.
    static void Advance(double seconds);
};

// Plays one clip at a time, once or in a loop, and any number of one-shots with it. All have the same volume.
class AudioChannel {
public:
    AudioChannel();
    ~AudioChannel();
    AudioChannel(const AudioChannel&) = delete;
    AudioChannel& operator=(const AudioChannel&) = delete;

    // Replaces the current clip. `from` is the frame at which it starts.
    void Play(const AudioClip& clip, std::size_t from = 0);
    // A speed other than 1 also changes the pitch.
    void PlayOneShot(const AudioClip& clip, float scale, float speed = 1);
    void Stop();
    void SetPaused(bool paused);
    void SetVolume(float volume);
    void SetLoop(bool loop);
    // True while the clip is playing, even at volume 0. One-shots don't count.
    bool IsPlaying() const;
    std::size_t OneShotCount() const;
    // The next frame of the clip, or 0 if none is playing.
    std::size_t Position() const;

private:
    friend class AudioMixer;

    struct Playing {
        AudioClip clip;
        std::size_t length = 0;
        std::unique_ptr<AudioStream> stream;  // `nullptr` if all samples are in memory
        std::span<const std::int16_t> samples;
        std::size_t samplesFrom = 0;  // frame of the first sample in memory
        bool isOneShot = false;
        float scale = 1;
        float speed = 1;
        std::size_t frame = 0;
        double fraction = 0;  // distance from this frame towards the next; 0 at speed 1
        float gain = 0;       // reaches the volume over a few milliseconds, because a jump would click
        bool isEnding = false;

        const std::int16_t* Frame();
        // Moves on by this number of frames in the output.
        void Advance(std::size_t frames);
    };

    void Begin(Playing next);
    void End(bool includeOneShots);
    void MixInto(std::span<float> output);
    void Skip(std::size_t frames);

    std::vector<Playing> playing;
    float volume = 1;
    bool loop = false;
    bool paused = false;
};

}  // namespace engine
