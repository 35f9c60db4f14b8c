/*
 * Plays a video by advancing a position each frame and showing its picture, while the sound runs
 * on its own from the same point. Changes between playing and stopped go through SetPlaying, so
 * that the sound and OnPlaying follow them.
 */
#include "privacy_growth/campaigns/VideoXpRenderer.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(VideoXpRenderer);

void VideoXpRenderer::Show(const std::string& bytes, const Media& /*media*/) {
    video = std::make_unique<Video>(bytes);
    sound->SetClip(AudioClip::OfVideo(bytes));
    ShowImage(Sprite::FromPixels(*video->At(0)));
    if (autoPlay) Play();
    OnLoaded();
}

void VideoXpRenderer::Clear() {
    video.reset();
    position = 0;
    isPaused = false;
    SetPlaying(false);
    sound->SetClip({});
}

void VideoXpRenderer::SetPlaying(bool playing) {
    if (std::exchange(isPlaying, playing) == playing) return;
    // The sound may be shorter than the video.
    if (playing && position < sound->Clip().Length())
        sound->Play(static_cast<std::size_t>(position * AudioClip::framesPerSecond));
    else
        sound->Stop();
    OnPlaying(playing);
}

void VideoXpRenderer::Play() {
    isPaused = false;
    if (video && position < video->Length()) SetPlaying(true);
}

void VideoXpRenderer::Pause() {
    isPaused = true;
    SetPlaying(false);
}

void VideoXpRenderer::AppFocused(bool focused) {
    // SetPlaying instead of Pause leaves isPaused alone, so that the return of the focus can tell
    // an interruption from a wanted pause.
    if (!focused)
        SetPlaying(false);
    else if (!isPaused && (autoPlay || position > 0))
        Play();
}

void VideoXpRenderer::Update() {
    if (!isPlaying) return;
    // Capped at the length: at 9.99 of 10 seconds, a frame of 0.03 gives exactly 10, which counts
    // as the end below and in Play.
    position = std::min(position + Clock::UnscaledFrameTime(), video->Length());
    if (const Pixels* picture = video->At(position)) display->sprite = Sprite::FromPixels(*picture);
    if (position < video->Length()) return;
    // Needed before the restart below: SetPlaying(true) does nothing while isPlaying is set, and
    // the sound wouldn't start again.
    SetPlaying(false);
    OnReachedPlayEnd();
    if (!loop) return;
    position = 0;
    Play();
}

int VideoXpRenderer::VideoLength() const { return video ? static_cast<int>(std::lround(video->Length())) : 0; }
int VideoXpRenderer::WatchedTime() const { return static_cast<int>(std::lround(position)); }

}  // namespace brisklane
