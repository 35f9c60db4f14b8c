#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/AudioStream.h"

namespace engine {

// A baked sound, by name: "click" is sounds/click.wav. Copies are cheap and share the samples, which are read when the
// clip is first played or measured. Music (sounds/music_home.ogg) is read while it is playing. A default-constructed
// clip is empty.
class AudioClip {
public:
    static constexpr int framesPerSecond = 44100;

    AudioClip() = default;
    explicit AudioClip(std::string_view name);
    // Returns the sound of a video file, or an empty clip if the video is silent.
    static AudioClip OfVideo(std::string bytes);

    explicit operator bool() const { return sound != nullptr; }
    bool operator==(const AudioClip&) const = default;

    const std::string& Name() const;
    // In seconds. Always above 0, even if the file is missing.
    float Length() const;
    // Alternating samples for left and right. If the file is missing, returns silence.
    const std::vector<std::int16_t>& Samples() const;
    // Opens a stream to read music or the sound of a video. Returns `nullptr` if the samples are in memory.
    std::unique_ptr<AudioStream> Stream() const;

private:
    struct Sound;
    std::shared_ptr<Sound> sound;
};

// For scene files. Throws FormatException if there is no sound with this name.
void ReadText(std::string_view text, AudioClip& clip);

}  // namespace engine
