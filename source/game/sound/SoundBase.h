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
    std::vector<AudioClip> clips;  // one per layer
};
BOOST_DESCRIBE_STRUCT(SquareDestroySnd, (), (sqType, clips))

// Plays sound effects. The component is in a scene of its own, which contains all clips and is never unloaded. The
// static functions do nothing until that scene is loaded, so you can always call them. Refer to a clip by its member:
//
//     SoundBase::PlayOneShot(&SoundBase::click);
//     SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::star, 2));
class SoundBase : public SceneSingleton<SoundBase>, public BoardClips, public ScreenClips {
public:
    using Slot = AudioClip SoundBase::*;
    using Variants = std::vector<AudioClip> SoundBase::*;

    // Loads the scene "SoundBase" in the background. Later calls do nothing.
    static void Init();

    // From 0 to 1. Stored on the device.
    static float Volume() { return volume; }
    static void SetVolume(float level);

    // `maxConcurrent` limits how often a clip can start within `concurrentPlayDelay` seconds. 0 means no limit.
    static void PlayOneShot(AudioClip ac, int maxConcurrent = 0, float delay = 0);
    static void PlayOneShot(Slot slot, int maxConcurrent = 0, float delay = 0);
    // Plays a default sound, for example for taps and opening popups. Skips it if there is any other sound in this
    // frame or the next one.
    static void PlayIfQuiet(AudioClip ac);
    // Empty if the scene isn't loaded or the index is out of range.
    static AudioClip Variant(Variants list, int index);
    static AudioClip AnyVariant(Variants list);

    static void PlayComboSound(int combo);
    static void PlayTargetCollectSnd(TargetType type);
    static void PlaySquareDestroySnd(SquareTypes type, int layerIndx);
    static void PlayPreLevelBoosterSelectSound();

    // Plays a loop and stops the previous one. If `duration` is above 0, the loop stops after that many seconds.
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

    const std::deque<std::string>& LastPlayedAudio() const { return lastPlayedAudio; }

    std::vector<ClipVol> clipVols;
    // These clips are played so often that their pitch varies slightly each time.
    std::vector<AudioClip> neverAlike;
    std::vector<TargetCollectSnd> targetCollectSounds;
    std::vector<SquareDestroySnd> sqDestroySounds;
    float concurrentPlayDelay = 0.1f;

    void Update() override;

private:
    void Initialize() override;
    bool ReserveStart(const std::string& clip, int maxConcurrent);
    void RecordPlayed(const AudioClip& ac, float level);

    static float volume;

    std::map<std::string, float> clipToClipVol;
    std::map<TargetType, AudioClip> mapTypeToTargetSnd;
    std::map<SquareTypes, std::vector<AudioClip>> mapTypeToSquareSnd;
    WeakRef<AudioSource> aSrc;
    WeakRef<AudioSource> aSrcLooping;
    int loopsStarted = 0;
    AudioClip defaultSound;
    bool isQuiet = true;
    std::map<std::string, std::deque<double>> currentlyPlaying;  // the latest start times of each clip
    std::deque<std::string> lastPlayedAudio;
};
BOOST_DESCRIBE_STRUCT(SoundBase, (Component, BoardClips, ScreenClips),
                      (clipVols, neverAlike, targetCollectSounds, sqDestroySounds, concurrentPlayDelay))

}  // namespace brisklane
