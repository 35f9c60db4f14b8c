#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/scene/SceneSingleton.h"
#include "engine/sound/AudioSource.h"
#include "game/sound/SoundClips.h"

namespace brisklane {

using namespace engine;

enum class SquareTypes;
enum class TargetType;

struct ClipVol {
    AudioClip clip;
    float vol = 1;
};
BOOST_DESCRIBE_STRUCT(ClipVol, (), (clip, vol))

struct TargetCollectSnd {
    TargetType targetType{};
    AudioClip clip;
};
BOOST_DESCRIBE_STRUCT(TargetCollectSnd, (), (targetType, clip))

struct SquareDestroySnd {
    SquareTypes sqType{};
    std::vector<AudioClip> clips;  // one a layer
};
BOOST_DESCRIBE_STRUCT(SquareDestroySnd, (), (sqType, clips))

// Plays the game's sound effects. It stands in a scene of its own with all clips and outlives every other scene.
// The static operations do nothing while it is absent, so nobody needs to wait for it; name a clip by its slot:
//
//     SoundBase::PlayOneShot(&SoundBase::click);
//     SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::star, 2));
class SoundBase : public SceneSingleton<SoundBase>, public BoardClips, public ScreenClips {
public:
    using Slot = AudioClip SoundBase::*;
    using Variants = std::vector<AudioClip> SoundBase::*;

    // Loads the scene "SoundBase" beside the others, once.
    static void Init();

    // From 0 to 1, kept on the device.
    static float Volume() { return volume; }
    static void SetVolume(float level);

    // `maxConcurrent` limits how often a clip starts within concurrentPlayDelay; 0 sets no limit.
    static void PlayOneShot(AudioClip ac, int maxConcurrent = 0, float delay = 0);
    static void PlayOneShot(Slot slot, int maxConcurrent = 0, float delay = 0);
    // For what has a sound of its own only so that it isn't silent, as a tap or a popup that opens: heard in this frame
    // or the next, unless something else is.
    static void PlayIfQuiet(AudioClip ac);
    // None when absent or beyond the list.
    static AudioClip Variant(Variants list, int index);
    static AudioClip AnyVariant(Variants list);

    static void PlayComboSound(int combo);
    static void PlayTargetCollectSnd(TargetType type);
    static void PlaySquareDestroySnd(SquareTypes type, int layerIndx);
    static void PlayPreLevelBoosterSelectSound();

    // One loop at a time; a duration above 0 ends it.
    static void PlayLoop(AudioClip ac, float duration = 0);
    static void PlayLoop(Slot slot, float duration = 0);
    static void PlayLoopContinuous(AudioClip ac) { PlayLoop(std::move(ac)); }
    static void PlayLoopContinuous(Slot slot) { PlayLoop(slot); }
    static void StopLoopContinuous();

    void PlayClip(const AudioClip& ac, int maxConcurrent = 0);
    void StopLoop();
    void StopOneShot();
    void Mute();
    void UnMute();

    // What played last, for the developer menu's list.
    const std::deque<std::string>& LastPlayedAudio() const { return lastPlayedAudio; }

    std::vector<ClipVol> clipVols;
    // Heard so often that each time is a little higher or lower.
    std::vector<AudioClip> neverAlike;
    std::vector<TargetCollectSnd> targetCollectSounds;
    std::vector<SquareDestroySnd> sqDestroySounds;
    float concurrentPlayDelay = 0.1f;

    void Update() override;

private:
    void Initialize() override;
    bool ReserveStart(const std::string& clip, int maxConcurrent);
    void Note(const AudioClip& ac, float level);

    static float volume;

    std::map<std::string, float> clipToClipVol;
    std::map<TargetType, AudioClip> mapTypeToTargetSnd;
    std::map<SquareTypes, std::vector<AudioClip>> mapTypeToSquareSnd;
    WeakRef<AudioSource> aSrc;
    WeakRef<AudioSource> aSrcLooping;
    int loopsStarted = 0;
    AudioClip ifQuiet;
    bool isQuiet = true;
    std::map<std::string, std::deque<double>> currentlyPlaying;  // when each clip started of late
    std::deque<std::string> lastPlayedAudio;
};
BOOST_DESCRIBE_STRUCT(SoundBase, (Component, BoardClips, ScreenClips),
                      (clipVols, neverAlike, targetCollectSounds, sqDestroySounds, concurrentPlayDelay))

}  // namespace brisklane
