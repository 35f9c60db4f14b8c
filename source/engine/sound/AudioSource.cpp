/*
 * Makes an AudioChannel usable as a component. The settings are kept here and passed on to the
 * channel, which does the playing; `paused` remembers whether Play has to resume a clip instead of
 * starting one.
 */
#include "engine/sound/AudioSource.h"

#include "engine/core/Clock.h"
#include "engine/scene/Describe.h"
#include "engine/scene/World.h"

namespace engine {

DESCRIBE_COMPONENT(AudioSource);

// Its initializer registers the silent playback at program start.
const bool advancing = [] {
    World::OnFrameStep(FrameStep::Motion, [] { AudioMixer::Advance(Clock::UnscaledFrameTime()); });
    return true;
}();

void AudioSource::Wake() {
    // The fields may have been filled without the setters, so the channel doesn't know them yet.
    channel.SetVolume(volume);
    channel.SetLoop(loop);
}

void AudioSource::SetClip(AudioClip next) {
    clip = std::move(next);
    // Otherwise the next Play would resume the old clip.
    paused = false;
}

void AudioSource::SetVolume(float level) {
    volume = level;
    channel.SetVolume(level);
}

void AudioSource::SetLoop(bool on) {
    loop = on;
    channel.SetLoop(on);
}

void AudioSource::Play(std::size_t from) {
    if (paused)
        Resume();
    else if (clip)
        channel.Play(clip, from);
}

void AudioSource::PlayOneShot(const AudioClip& shot, float scale, float speed) {
    if (shot) channel.PlayOneShot(shot, scale, speed);
}

void AudioSource::Stop() {
    paused = false;
    channel.Stop();
}

void AudioSource::Pause() {
    // Ask before pausing, because a paused channel reports that it isn't playing.
    paused = channel.IsPlaying();
    channel.SetPaused(true);
}

void AudioSource::Resume() {
    paused = false;
    channel.SetPaused(false);
}

}  // namespace engine
