#pragma once

#include "engine/draw/Video.h"
#include "engine/sound/AudioSource.h"
#include "privacy_growth/campaigns/XpRenderer.h"

namespace brisklane {

// Plays videos in real time, because the game is paused while a campaign replaces an ad.
class VideoXpRenderer : public XpRenderer {
public:
    bool SupportsPlaying() const override { return true; }
    bool IsPlaying() const override { return isPlaying; }
    void Play() override;
    void Pause() override;
    void SetRendererMuted(bool muted) override { sound->SetVolume(muted ? 0 : 1); }
    int VideoLength() const override;
    int WatchedTime() const override;

    WeakRef<AudioSource> sound;
    bool autoPlay = true;
    bool loop = false;

    void Update() override;
    // Continues when the player returns to the game, unless the video was paused before.
    void AppFocused(bool focused) override;

protected:
    void Show(const std::string& bytes, const Media& media) override;
    void Clear() override;

private:
    void SetPlaying(bool playing);

    std::unique_ptr<Video> video;
    double position = 0;  // seconds
    bool isPlaying = false;
    bool isPaused = false;
};
BOOST_DESCRIBE_STRUCT(VideoXpRenderer, (XpRenderer), (sound, autoPlay, loop))

}  // namespace brisklane
