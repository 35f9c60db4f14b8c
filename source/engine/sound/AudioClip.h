#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/AudioStream.h"

namespace engine {

// A baked sound, by name: "click" is sounds/click.wav. Copies are free and share the samples, which are read when the
// clip is first played or measured; music (sounds/music_home.ogg) is read while it plays. A default one is none.
class AudioClip {
public:
    static constexpr int framesPerSecond = 44100;

    AudioClip() = default;
    explicit AudioClip(std::string_view name);
    // The sound of a film's file; a clip of none when it is silent.
    static AudioClip OfVideo(std::string bytes);

    explicit operator bool() const { return sound != nullptr; }
    bool operator==(const AudioClip&) const = default;

    const std::string& Name() const;
    // In seconds; always above 0, also when the file is missing.
    float Length() const;
    // Left and right in turn; silence for a missing file.
    const std::vector<std::int16_t>& Samples() const;
    // To read music with; none for a clip that has its samples in memory.
    std::unique_ptr<AudioStream> Stream() const;

private:
    struct Sound;
    std::shared_ptr<Sound> sound;
};

// For scene files, where a name without a sound is a mistake.
void ReadText(std::string_view text, AudioClip& clip);

}  // namespace engine
