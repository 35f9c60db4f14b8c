/*
 * Mixes the clips and one-shots of all channels into one stereo signal. Play and PlayOneShot go
 * through Begin, which prepares a Playing and appends it under the lock. From then on the device's
 * thread moves it forward through Mix and MixInto, or the frame does so through Advance and Skip
 * if there is no device. Stopping only marks an entry; MixInto fades it out and removes it. End,
 * MixInto and Skip expect the caller to hold the lock.
 */
#include "engine/sound/AudioMixer.h"

#include <SDL2/SDL.h>
#include <algorithm>
#include <cmath>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/core/Log.h"

namespace engine {
namespace {

// The largest change of gain per frame. From 0 to 1 takes 256 frames, about 6 milliseconds.
constexpr float gainStep = 1.0f / 256;

// The device calls Mix from its own thread, so `lock` protects the channels and everything that they play.
struct State {
    // Not recursive: a method that holds it must not call another one that takes it.
    std::mutex lock;
    std::vector<AudioChannel*> channels;
    SDL_AudioDeviceID device = 0;
    // The part of a frame left over by Advance, always less than 1.
    double skippedFrames = 0;
};
State& TheState() {
    static State& state = *new State;  // never destroyed: other statics may destroy channels
    return state;
}

// If many sounds play at once, compresses them smoothly instead of clipping them.
float SoftLimit(float value) {
    // Values up to 0.7 stay as they are, and larger ones approach 1: 1.0 becomes about 0.93, and
    // 1.3 about 0.99. The curve continues at the knee without a kink.
    constexpr float knee = 0.7f;
    const float size = std::abs(value);
    if (size <= knee) return value;
    return std::copysign(knee + (1 - knee) * std::tanh((size - knee) / (1 - knee)), value);
}

}  // namespace

bool AudioMixer::OpenDevice() {
    CloseDevice();
    SDL_AudioSpec wanted{};
    wanted.freq = AudioClip::framesPerSecond;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    // In frames: the device asks for about 23 milliseconds at a time.
    wanted.samples = 1024;
    wanted.callback = [](void*, Uint8* bytes, int size) {
        Mix({reinterpret_cast<float*>(bytes), static_cast<std::size_t>(size) / sizeof(float)});
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        // With no format returned and no changes allowed, SDL converts for the hardware, so Mix
        // can rely on stereo floats at our rate.
        TheState().device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (TheState().device != 0) {
            // SDL opens devices paused.
            SDL_PauseAudioDevice(TheState().device, 0);
            return true;
        }
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    LogInfo("Playing without sound: {}", SDL_GetError());
    return false;
}

void AudioMixer::CloseDevice() {
    if (TheState().device == 0) return;
    // Don't hold the lock here: SDL waits for a running callback, which may itself be waiting for
    // the lock.
    SDL_CloseAudioDevice(std::exchange(TheState().device, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool AudioMixer::HasDevice() {
    const SDL_AudioDeviceID device = TheState().device;
    return device != 0 && SDL_GetAudioDeviceStatus(device) != SDL_AUDIO_STOPPED;
}

void AudioMixer::SetPaused(bool paused) {
    // While the device is paused, playback stands still, because Advance does nothing either as
    // long as a device is open.
    if (TheState().device != 0) SDL_PauseAudioDevice(TheState().device, paused);
}

void AudioMixer::Mix(std::span<float> output) {
    const std::lock_guard guard(TheState().lock);
    std::ranges::fill(output, 0.0f);
    for (AudioChannel* channel : TheState().channels) channel->MixInto(output);
    // Limits the sum, not each channel, because only the sum shows how loud everything is
    // together.
    for (float& value : output) value = SoftLimit(value);
}

void AudioMixer::Advance(double seconds) {
    State& state = TheState();
    if (state.device != 0) return;
    const std::lock_guard guard(state.lock);
    // 0.001 seconds are 44.1 frames: 44 are skipped now, and 0.1 is kept for the next call.
    state.skippedFrames += seconds * AudioClip::framesPerSecond;
    const double frames = std::floor(state.skippedFrames);
    state.skippedFrames -= frames;
    for (AudioChannel* channel : state.channels) channel->Skip(static_cast<std::size_t>(frames));
}

AudioChannel::AudioChannel() {
    const std::lock_guard guard(TheState().lock);
    TheState().channels.push_back(this);
}

AudioChannel::~AudioChannel() {
    // Waits for a running Mix, so the device's thread can't reach the channel once its members are
    // destroyed.
    const std::lock_guard guard(TheState().lock);
    std::erase(TheState().channels, this);
}

// Returns the left and the right sample of the current frame.
const std::int16_t* AudioChannel::Playing::Frame() {
    // Reads a new block when the frame lies outside the current one, which also holds at the first
    // call. A loop that returns to the start makes the frame smaller than samplesFrom; testing
    // that first keeps the unsigned subtraction from wrapping around.
    if (stream && (frame < samplesFrom || frame - samplesFrom >= samples.size() / 2)) {
        samples = stream->ReadFrom(frame);
        samplesFrom = frame;
    }
    return &samples[(frame - samplesFrom) * 2];
}

void AudioChannel::Playing::Advance(std::size_t frames) {
    // At speed 1.5, the first step moves 1 frame and keeps 0.5, and the second moves 2 and keeps
    // 0.
    const double distance = fraction + speed * static_cast<double>(frames);
    frame += static_cast<std::size_t>(distance);
    fraction = distance - std::floor(distance);
}

void AudioChannel::Begin(Playing next) {
    // Do this before taking the lock, because it may read a file.
    next.stream = next.clip.Stream();
    // Points into the samples of the clip, which `next` keeps alive by holding a copy of the clip.
    if (!next.stream) next.samples = next.clip.Samples();
    next.length = next.stream ? next.stream->Length() : next.samples.size() / 2;
    // A start beyond the end wraps around: frame 50000 of 44100 becomes 5900. The length is never
    // 0, because streams and samples have at least one frame.
    next.frame %= next.length;
    const std::lock_guard guard(TheState().lock);
    if (!next.isOneShot) {
        // The old clip fades out while the new one fades in. One-shots play on.
        End(false);
        paused = false;
    }
    // Start a one-shot at full volume, to keep its attack. Clips fade in, because they may start in the middle of a
    // sound.
    if (next.isOneShot) next.gain = volume * next.scale;
    playing.push_back(std::move(next));
}

void AudioChannel::End(bool includeOneShots) {
    for (Playing& one : playing) one.isEnding |= includeOneShots || !one.isOneShot;
}

void AudioChannel::Play(const AudioClip& clip, std::size_t from) { Begin({.clip = clip, .frame = from}); }

void AudioChannel::PlayOneShot(const AudioClip& clip, float scale, float speed) {
    Begin({.clip = clip, .isOneShot = true, .scale = scale, .speed = speed});
}

void AudioChannel::Stop() {
    const std::lock_guard guard(TheState().lock);
    End(true);
    // Otherwise later one-shots would stay silent, because Begin ends a pause only for a clip.
    paused = false;
}

void AudioChannel::SetPaused(bool pause) {
    const std::lock_guard guard(TheState().lock);
    paused = pause;
}

void AudioChannel::SetVolume(float newVolume) {
    const std::lock_guard guard(TheState().lock);
    volume = newVolume;
}

void AudioChannel::SetLoop(bool newLoop) {
    const std::lock_guard guard(TheState().lock);
    loop = newLoop;
}

bool AudioChannel::IsPlaying() const {
    const std::lock_guard guard(TheState().lock);
    // A clip that is fading out no longer counts, although it can still be heard.
    return !paused && std::ranges::any_of(playing, [](const Playing& one) { return !one.isOneShot && !one.isEnding; });
}

std::size_t AudioChannel::OneShotCount() const {
    const std::lock_guard guard(TheState().lock);
    return static_cast<std::size_t>(
        std::ranges::count_if(playing, [](const Playing& one) { return one.isOneShot && !one.isEnding; }));
}

std::size_t AudioChannel::Position() const {
    const std::lock_guard guard(TheState().lock);
    // At most one entry matches, because Begin marks the old clip as ending before it adds the new
    // one.
    const auto current =
        std::ranges::find_if(playing, [](const Playing& one) { return !one.isOneShot && !one.isEnding; });
    return current == playing.end() ? 0 : current->frame;
}

void AudioChannel::MixInto(std::span<float> output) {
    std::erase_if(playing, [&](Playing& one) {
        for (std::size_t i = 0; i + 1 < output.size(); i += 2) {
            // The target is approached frame by frame, so changes of volume, pauses and stops all
            // fade in the same way.
            const float wanted = one.isEnding || paused ? 0 : volume * one.scale;
            one.gain += std::clamp(wanted - one.gain, -gainStep, gainStep);
            if (one.gain == 0 && one.isEnding) return true;
            // The fade is over, so the entry keeps its position until the pause ends.
            if (one.gain == 0 && paused) return false;
            // At gain 0 nothing is read or added, but the position still moves on.
            if (one.gain != 0) {
                const std::int16_t* frame = one.Frame();
                // The last frame of a block has no successor in memory, so it is blended with
                // itself.
                const bool hasNext = one.frame - one.samplesFrom + 1 < one.samples.size() / 2;
                const std::int16_t* next = hasNext ? frame + 2 : frame;
                const auto fraction = static_cast<float>(one.fraction);
                for (std::size_t side = 0; side < 2; side++) {
                    const auto here = static_cast<float>(frame[side]);
                    // Blends two neighbouring frames for speeds other than 1: between 1000 and
                    // 2000, a fraction of 0.25 gives 1250. The division brings 16-bit values into
                    // the range from -1 to 1.
                    output[i + side] += one.gain * (here + fraction * (static_cast<float>(next[side]) - here)) / 32768;
                }
            }
            one.Advance(1);
            if (one.frame < one.length) continue;
            if (one.isOneShot || !loop) return true;
            one.frame = 0;
        }
        return false;
    });
}

void AudioChannel::Skip(std::size_t frames) {
    std::erase_if(playing, [&](Playing& one) {
        // Nothing can be heard, so there is no fade to wait for.
        if (one.isEnding) return true;
        if (paused) return false;
        one.Advance(frames);
        if (one.frame < one.length) return false;
        if (one.isOneShot || !loop) return true;
        // A long step may pass the end several times: frame 350 of a clip with 100 frames becomes
        // 50.
        one.frame %= one.length;
        return false;
    });
}

}  // namespace engine
