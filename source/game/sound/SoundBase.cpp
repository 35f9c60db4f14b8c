/*
 * Starts sound effects on two sources, one for one-shots and one for the current loop. Sounds that
 * start are reported to `RecordPlayed`, which clears `isQuiet`; `Update` uses that flag to decide
 * whether the waiting default sound is heard. `Initialize` builds maps from `clipVols`,
 * `targetCollectSounds` and `sqDestroySounds`, so later changes to these lists have no effect.
 */
#include "game/sound/SoundBase.h"

#include <algorithm>
#include <boost/describe/enum_to_string.hpp>
#include <fmt/core.h>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Control.h"
#include "game/SquareTypes.h"
#include "game/TargetType.h"

namespace brisklane {

DESCRIBE_COMPONENT(SoundBase);

constexpr const char* volumeKey = "Sound";
constexpr std::size_t maxListedSounds = 5;
constexpr float minPitch = 0.94f, maxPitch = 1.06f;

float SoundBase::volume = 1;

void SoundBase::Init() {
    static std::weak_ptr<SceneLoading> loading;
    if (!Instance() && loading.expired()) loading = Scenes::LoadInBackground("SoundBase");
}

// Also works before the scene is loaded: the level is stored, and `Initialize` reads it back.
void SoundBase::SetVolume(float level) {
    volume = level;
    if (Instance()) {
        Instance()->aSrc->SetVolume(level);
        Instance()->aSrcLooping->SetVolume(level);
    }
    Preferences::SetFloat(volumeKey, level);
}

void SoundBase::PlayOneShot(AudioClip ac, int maxConcurrent, float delay) {
    if (!Instance() || !ac) return;
    if (delay <= 0) return Instance()->PlayClip(ac, maxConcurrent);
    // The limit applies when the delay ends, because `PlayClip` checks it at that moment.
    Instance()->CallLater(delay, [ac, maxConcurrent] { Instance()->PlayClip(ac, maxConcurrent); });
}

void SoundBase::PlayOneShot(Slot slot, int maxConcurrent, float delay) {
    if (Instance()) PlayOneShot((*Instance()).*slot, maxConcurrent, delay);
}

void SoundBase::PlayIfQuiet(AudioClip ac) {
    if (Instance()) Instance()->defaultSound = std::move(ac);
}

// Runs after the taps of this frame, so all of their sounds have already started.
void SoundBase::Update() {
    // Takes the default sound out even if it isn't played, so it can't be heard in a later frame.
    if (const AudioClip clip = std::exchange(defaultSound, {}); clip && isQuiet) PlayClip(clip);
    isQuiet = true;
}

AudioClip SoundBase::Variant(Variants list, int index) {
    if (!Instance()) return {};
    const std::vector<AudioClip>& clips = (*Instance()).*list;
    return index >= 0 && index < std::ssize(clips) ? clips[static_cast<std::size_t>(index)] : AudioClip();
}

AudioClip SoundBase::AnyVariant(Variants list) {
    if (!Instance()) return {};
    // For an empty list, `Variant` rejects the drawn number and returns an empty clip.
    return Variant(list, Random::Effects().Range(0, static_cast<int>(((*Instance()).*list).size())));
}

void SoundBase::PlayComboSound(int combo) {
    if (!Instance() || Instance()->comboSnds.empty()) return;
    // Starts over after the last clip: with 5 clips, combo 7 plays index 2. Negative combos count
    // as 0, and the check for an empty list above prevents a division by zero.
    PlayOneShot(Variant(&SoundBase::comboSnds, std::max(combo, 0) % static_cast<int>(Instance()->comboSnds.size())), 1);
}

void SoundBase::PlayTargetCollectSnd(TargetType type) {
    if (!Instance()) return;
    const auto& sounds = Instance()->mapTypeToTargetSnd;
    auto found = sounds.find(type);
    if (found == sounds.end()) found = sounds.find(TargetType::ITEM1);
    if (found != sounds.end()) PlayOneShot(found->second, 1);
}

void SoundBase::PlaySquareDestroySnd(SquareTypes type, int layerIndx) {
    if (!Instance()) return;
    // Adds an empty list for a type that has none, so the warning appears once per type.
    const auto [sound, isMissing] = Instance()->mapTypeToSquareSnd.try_emplace(type);
    if (isMissing)
        LogWarning("SoundBase.xml has no sqDestroySounds for {}, so it breaks silently",
                   boost::describe::enum_to_string(type, "?"));
    if (layerIndx >= 0 && layerIndx < std::ssize(sound->second))
        PlayOneShot(sound->second[static_cast<std::size_t>(layerIndx)], 1);
}

void SoundBase::PlayPreLevelBoosterSelectSound() { PlayOneShot(&SoundBase::preLevelBoosterSelectSnd, 1); }

void SoundBase::PlayLoop(AudioClip ac, float duration) {
    if (!Instance() || !ac) return;
    AudioSource& source = *Instance()->aSrcLooping;
    source.Stop();
    source.SetClip(ac);
    source.Play();
    Instance()->RecordPlayed(ac, source.Volume());
    // Only stop this loop, not one that has replaced it.
    const int number = ++Instance()->loopsStarted;
    // The number has gone up even for a loop without a duration, so that the timer of an older
    // loop can't stop it.
    if (duration <= 0) return;
    // If loop 1 has a duration of 5 seconds and loop 2 starts after 2, the timer of loop 1 finds
    // number 2 and does nothing.
    Instance()->CallLater(duration, [number] {
        if (Instance()->loopsStarted == number) Instance()->StopLoop();
    });
}

void SoundBase::PlayLoop(Slot slot, float duration) {
    if (Instance()) PlayLoop((*Instance()).*slot, duration);
}

void SoundBase::StopLoopContinuous() {
    if (Instance() && Instance()->aSrcLooping->Clip()) Instance()->StopLoop();
}

void SoundBase::PlayClip(const AudioClip& ac, int maxConcurrent) {
    // Starts without a limit aren't noted, so they don't count towards the limit of other calls.
    if (maxConcurrent > 0 && !ReserveStart(ac.Name(), maxConcurrent)) return;
    const auto found = clipToClipVol.find(ac.Name());
    const float scale = found == clipToClipVol.end() ? 1 : found->second;
    const bool varies = std::ranges::find(neverAlike, ac) != neverAlike.end();
    aSrc->PlayOneShot(ac, scale, varies ? Random::Effects().Range(minPitch, maxPitch) : 1);
    RecordPlayed(ac, scale);
}

// Uses real time, because buttons also click while a level is paused.
bool SoundBase::ReserveStart(const std::string& clip, int maxConcurrent) {
    // Holds start times, oldest first. With a limit of 1 and a delay of 0.1 seconds, a start at
    // 2.0 blocks one at 2.05 but not one at 2.2. Refused starts aren't stored, so they don't
    // prolong the wait.
    std::deque<double>& starts = currentlyPlaying[clip];
    while (!starts.empty() && starts.front() + concurrentPlayDelay <= Clock::RealTime()) starts.pop_front();
    if (std::ssize(starts) >= maxConcurrent) return false;
    starts.push_back(Clock::RealTime());
    return true;
}

void SoundBase::StopLoop() { aSrcLooping->Stop(); }
void SoundBase::StopOneShot() { aSrc->Stop(); }
// Leaves the looping source and the stored level alone; `UnMute` reads that level back.
void SoundBase::Mute() { aSrc->SetVolume(0); }

void SoundBase::UnMute() {
    if (!Preferences::Has(volumeKey)) Preferences::SetFloat(volumeKey, 1);
    aSrc->SetVolume(Preferences::GetFloat(volumeKey));
}

void SoundBase::RecordPlayed(const AudioClip& ac, float level) {
    isQuiet = false;
    lastPlayedAudio.push_back(fmt::format("Audio {} - Vol - {}", ac.Name(), level));
    if (lastPlayedAudio.size() > maxListedSounds) lastPlayedAudio.pop_front();
}

void SoundBase::Initialize() {
    aSrc = Object().Get<AudioSource>();
    if (!aSrc) aSrc = &Object().Add<AudioSource>();
    // A second source, so that loops and one-shots can be stopped separately.
    aSrcLooping = &Object().Add<AudioSource>();
    aSrcLooping->SetLoop(true);

    for (const TargetCollectSnd& sound : targetCollectSounds) mapTypeToTargetSnd[sound.targetType] = sound.clip;
    for (const SquareDestroySnd& sound : sqDestroySounds) mapTypeToSquareSnd[sound.sqType] = sound.clips;
    for (const ClipVol& scale : clipVols) clipToClipVol[scale.clip.Name()] = scale.vol;
    SetVolume(Preferences::GetFloat(volumeKey, 1));
    // Play the sound of a control only if the tap doesn't cause another sound.
    Control::playSound = [](const std::string& sound) {
        if (!Instance()) return;
        // Forgets the sounds from before the tap, so that they don't suppress its default sound.
        Instance()->isQuiet = true;
        PlayIfQuiet(AudioClip(sound));
    };
}

}  // namespace brisklane
