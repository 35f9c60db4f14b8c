/*
 * Changes tracks with a single routine that fades the old one out, swaps the clip and fades the
 * new one in. `Play` and `Stop` put a request in `nextTrack`; `ChangeTracks` takes it from there
 * and repeats until no request is left. `isInTransition` stays true for that time. The fade that
 * `Resume` starts runs outside this routine, so `Request` stops it first to keep two fades from
 * working on one volume.
 */
#include "game/sound/MusicBase.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"

namespace brisklane {

DESCRIBE_COMPONENT(MusicBase);

constexpr const char* volumeKey = "Music";

std::function<void()> MusicBase::loadedCb;

void MusicBase::Init(std::function<void()> cb) {
    static std::weak_ptr<SceneLoading> loading;
    if (Instance() || !loading.expired()) return;
    loadedCb = std::move(cb);
    loading = Scenes::LoadInBackground("MusicBase");
}

void MusicBase::SetMusicVolume(float level) {
    musicVolume = level;
    audioSource->SetVolume(level);
    EnsurePlaying();
    Preferences::SetFloat(volumeKey, level);
}

void MusicBase::Play(AudioClip clip, bool loop) { Request({std::move(clip), loop}); }

void MusicBase::Stop() {
    if (isInTransition || audioSource->IsPlaying()) Request({});
}

void MusicBase::Request(Track next) {
    const std::string name = next.clip ? next.clip.Name() : "";
    const bool isAlreadyRequested = isInTransition && name == requestedName;
    if (isAlreadyRequested) return;
    requestedName = name;
    nextTrack = std::move(next);
    // A running routine picks up the new request itself; a second one would fade the same source
    // at the same time.
    if (std::exchange(isInTransition, true)) return;
    resuming.Stop();
    StartRoutine(ChangeTracks());
}

Routine MusicBase::ChangeTracks() {
    while (nextTrack) {
        if (audioSource->IsPlaying()) co_await FadeOut();
        // Read after the fade-out, so that the latest request counts: if B and then C are
        // requested while A fades out, B is skipped.
        const auto [next, loop] = *nextTrack;
        nextTrack.reset();
        if (!next) continue;
        if (audioSource->Clip()) resumePositions[audioSource->Clip().Name()] = audioSource->Position();
        audioSource->SetVolume(0);
        audioSource->SetClip(next);
        audioSource->SetLoop(loop);
        // A looping track without a stored position gets 0 from the map and starts at the
        // beginning.
        audioSource->Play(loop ? resumePositions[next.Name()] : 0);
        co_await FadeIn();
    }
    isInTransition = false;
}

// Fades use real time, so that the music can also change while a level is paused.
Routine MusicBase::FadeIn() {
    while (!nextTrack && audioSource->Volume() < musicVolume) {
        co_await EndOfFrame();
        // Waits without raising the volume, so a track that starts while muted stays silent.
        if (isMuted) continue;
        // Scaling by `musicVolume` keeps the fade at one second: at 0.5, a frame of 0.02 seconds
        // adds 0.01, so 50 frames reach the target.
        const float step = Clock::UnscaledFrameTime() * musicVolume;
        audioSource->SetVolume(std::min(audioSource->Volume() + step, musicVolume));
    }
}

Routine MusicBase::FadeOut() {
    while (audioSource->Volume() > 0) {
        co_await EndOfFrame();
        const float step = Clock::UnscaledFrameTime() * musicVolume;
        audioSource->SetVolume(std::max(audioSource->Volume() - step, 0.0f));
    }
}

void MusicBase::Pause() { audioSource->Pause(); }

void MusicBase::Resume() {
    isMuted = false;
    audioSource->Resume();
    // If a new track is starting, its fade restores the volume.
    if (isInTransition) return;
    resuming.Stop();
    resuming = StartRoutine(FadeIn());
}

void MusicBase::Mute() {
    isMuted = true;
    audioSource->SetVolume(0);
}

void MusicBase::UnMute() {
    isMuted = false;
    audioSource->SetVolume(musicVolume);
    EnsurePlaying();
}

void MusicBase::EnsurePlaying() {
    if (!audioSource->IsPlaying()) audioSource->Play();
}

void MusicBase::Initialize() {
    if (!audioSource) audioSource = Object().Get<AudioSource>();
    if (!audioSource) audioSource = &Object().Add<AudioSource>();
    SetMusicVolume(Preferences::GetFloat(volumeKey, maxVolume));
}

void MusicBase::Start() {
    // Clears the callback before calling it, so it can't run a second time.
    if (loadedCb) std::exchange(loadedCb, {})();
}

}  // namespace brisklane
