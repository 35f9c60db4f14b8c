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

// Plays the background music, one piece at a time, and fades between pieces within a second each way. It stands in a
// scene of its own and outlives every other scene. A request made during a change of music turns it.
// A looping piece goes on where it was left, so that a player who comes and goes hears all of it.
class MusicBase : public SceneSingleton<MusicBase> {
public:
    // Loads the scene "MusicBase" beside the others, once; `cb` runs when the player is ready. Later calls do nothing.
    static void Init(std::function<void()> cb = {});

    // The volume of a player who never chose one.
    float MaxVolume() const { return maxVolume; }
    // From 0 to 1, kept on the device.
    float MusicVolume() const { return musicVolume; }
    void SetMusicVolume(float level);

    void Play(AudioClip clip, bool loop);
    // Fades to silence; the piece runs on unheard.
    void Stop();
    void Pause();
    void Resume();
    // Silence until UnMute or Resume, whatever is played meanwhile.
    void Mute();
    void UnMute();

    float maxVolume = 1;
    std::vector<AudioClip> music;
    AudioClip ExternalBg;
    WeakRef<AudioSource> audioSource;

    void Start() override;

private:
    void Initialize() override;
    struct Piece {
        AudioClip clip;  // none: silence
        bool loop = false;
    };
    void Ask(Piece next);
    Routine Change();
    Routine FadeIn();
    Routine FadeOut();
    void KeepPlaying();

    static std::function<void()> loadedCb;

    float musicVolume = 1;
    std::map<std::string, std::size_t> leftAt;  // the frame at which a piece was left
    std::optional<Piece> wish;
    std::string wanted;  // the last one's name
    bool isInTransition = false;
    bool isMuted = false;
    RoutineHandle resuming;
};
BOOST_DESCRIBE_STRUCT(MusicBase, (Component), (maxVolume, music, ExternalBg, audioSource))

}  // namespace brisklane
