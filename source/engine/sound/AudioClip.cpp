/*
 * Maps names to shared sounds and finds their samples on demand. A clip only points to a Sound;
 * Stream looks for a compressed file first, and callers turn to Samples, which reads the WAV file
 * into the Sound, when there is no stream. Neither the table of names nor this late reading takes
 * a lock.
 */
#include "engine/sound/AudioClip.h"

#include <SDL2/SDL_audio.h>
#include <fmt/core.h>
#include <map>

#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "engine/core/Log.h"

namespace engine {

struct AudioClip::Sound {
    std::string name;
    // Empty until the first call of Samples, and not changed after that, so pointers into it stay
    // valid as long as a clip holds the sound.
    std::vector<std::int16_t> samples;
    std::string video;  // the bytes of its video file; empty for baked sounds
};

namespace {

std::string PathOf(std::string_view name, std::string_view kind = ".wav") {
    return fmt::format("sounds/{}{}", name, kind);
}

// Returns silence if the file is missing, or if its format differs from that of the baked sounds.
std::vector<std::int16_t> ReadSamples(const std::string& name) {
    // A tenth of a second: 4410 frames, or 8820 values for both sides.
    constexpr size_t silence = AudioClip::framesPerSecond / 10 * 2;
    const auto file = Content::Locate(PathOf(name));
    SDL_AudioSpec format{};
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    if (!file || !SDL_LoadWAV(file->c_str(), &format, &bytes, &size)) {
        LogWarning("There is no sound \"{}\"", name);
        return std::vector<std::int16_t>(silence);
    }
    std::vector<std::int16_t> samples;
    if (format.freq == AudioClip::framesPerSecond && format.channels == 2 && format.format == AUDIO_S16LSB) {
        const auto* values = reinterpret_cast<const std::int16_t*>(bytes);
        // A frame has 4 bytes, and an incomplete one at the end is dropped: 10 bytes give 2
        // frames, or 4 values.
        samples.assign(values, values + size / 4 * 2);
    }
    SDL_FreeWAV(bytes);
    // Also true for a file without a single whole frame. The result must not be empty, because
    // AudioChannel divides by the length.
    if (samples.empty()) {
        LogWarning("The sound \"{}\" is not in the format of the baked sounds", name);
        samples.resize(silence);
    }
    return samples;
}

}  // namespace

AudioClip::AudioClip(std::string_view name) {
    // Clips with the same name share one sound while any of them exists.
    static std::map<std::string, std::weak_ptr<Sound>, std::less<>> known;
    auto place = known.find(name);
    if (place == known.end()) place = known.emplace(name, std::weak_ptr<Sound>()).first;
    // Null for a new name, and also if the last clip with this name is gone. The table itself
    // keeps no samples alive.
    sound = place->second.lock();
    if (sound) return;
    sound = std::make_shared<Sound>(Sound{std::string(name), {}, {}});
    place->second = sound;
}

AudioClip AudioClip::OfVideo(std::string bytes) {
    AudioClip clip;
    // Opens a stream just to test the bytes. It is gone again before they are moved into the
    // sound.
    if (!AudioStream::OpenFile(bytes)) return clip;
    clip.sound = std::make_shared<Sound>(Sound{"film", {}, std::move(bytes)});
    return clip;
}

const std::string& AudioClip::Name() const {
    static const std::string none;
    return sound ? sound->name : none;
}

float AudioClip::Length() const {
    const auto stream = Stream();
    // An empty clip has the one silent frame from Samples, so its length is 1/44100 seconds.
    return static_cast<float>(stream ? stream->Length() : Samples().size() / 2) / framesPerSecond;
}

// Each call opens a stream of its own, so channels can play the same music at different positions.
// For a video, the stream reads the bytes inside the sound, so a clip must outlive it.
std::unique_ptr<AudioStream> AudioClip::Stream() const {
    if (!sound || !sound->samples.empty()) return nullptr;
    return sound->video.empty() ? AudioStream::Open(sound->name) : AudioStream::OpenFile(sound->video);
}

const std::vector<std::int16_t>& AudioClip::Samples() const {
    static const std::vector<std::int16_t> none(2);
    if (!sound) return none;
    if (sound->samples.empty()) sound->samples = ReadSamples(sound->name);
    return sound->samples;
}

void ReadText(std::string_view text, AudioClip& clip) {
    if (text.empty()) {
        clip = {};
        return;
    }
    // Checked before the assignment, so the clip keeps its old value if this throws.
    if (!Content::Exists(PathOf(text)) && !Content::Exists(PathOf(text, ".ogg")))
        throw FormatException("there is no sound \"" + std::string(text) + "\"");
    clip = AudioClip(text);
}

}  // namespace engine
