#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "engine/sound/AudioSource.h"

namespace brisklane {

using namespace engine;

// Plays the background music, one track at a time. Each fade takes a second. A new request during a fade replaces the
// previous request. Looping tracks continue where they stopped, so that players who often change screens hear all of a
// track. The component is in a scene of its own, which is never unloaded.
class MusicBase : public SceneSingleton<MusicBase> {
public:
    // Loads the scene "MusicBase" in the background and calls `cb` when it's ready. Later calls do nothing.
    static void Init(std::function<void()> cb = {});

    // The volume until the player changes it.
    float MaxVolume() const { return maxVolume; }
    // From 0 to 1. Stored on the device.
    float MusicVolume() const { return musicVolume; }
    void SetMusicVolume(float level);

    void Play(AudioClip clip, bool loop);
    // Fades out. The track continues silently.
    void Stop();
    void Pause();
    void Resume();
    // Mutes the music until `UnMute` or `Resume` is called, even if another track starts.
    void Mute();
    void UnMute();

    float maxVolume = 1;
    std::vector<AudioClip> music;
    AudioClip ExternalBg;
    WeakRef<AudioSource> audioSource;

    void Start() override;

private:
    void Initialize() override;
    struct Track {
        AudioClip clip;  // empty: silence
        bool loop = false;
    };
    void Request(Track next);
    Routine ChangeTracks();
    Routine FadeIn();
    Routine FadeOut();
    void EnsurePlaying();

    static std::function<void()> loadedCb;

    float musicVolume = 1;
    std::map<std::string, std::size_t> resumePositions;  // the frame at which each track was stopped
    std::optional<Track> nextTrack;
    std::string requestedName;  // name of the last requested track
    bool isInTransition = false;
    bool isMuted = false;
    RoutineHandle resuming;
};
BOOST_DESCRIBE_STRUCT(MusicBase, (Component), (maxVolume, music, ExternalBg, audioSource))

}  // namespace brisklane
