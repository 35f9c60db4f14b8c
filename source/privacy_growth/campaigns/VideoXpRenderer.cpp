#include "privacy_growth/campaigns/VideoXpRenderer.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(VideoXpRenderer);

void VideoXpRenderer::Show(const std::string& bytes, const std::string& /*source*/) {
    film = std::make_unique<Film>(bytes);
    ShowPicture(Sprite::FromPixels(*film->At(0)));
    Play();
    OnLoaded();
}

void VideoXpRenderer::Clear() {
    film.reset();
    position = 0;
    isPaused = false;
    SetPlaying(false);
}

void VideoXpRenderer::SetPlaying(bool playing) {
    if (std::exchange(isPlaying, playing) != playing) OnPlaying(playing);
}

void VideoXpRenderer::Play() {
    isPaused = false;
    if (film && position < film->Length()) SetPlaying(true);
}

void VideoXpRenderer::Pause() {
    isPaused = true;
    SetPlaying(false);
}

void VideoXpRenderer::AppFocused(bool focused) {
    if (!focused)
        SetPlaying(false);
    else if (!isPaused)
        Play();
}

void VideoXpRenderer::Update() {
    if (!isPlaying) return;
    position = std::min(position + Clock::UnscaledFrameTime(), film->Length());
    if (const Pixels* picture = film->At(position)) display->sprite = Sprite::FromPixels(*picture);
    if (position < film->Length()) return;
    SetPlaying(false);
    OnReachedPlayEnd();
}

int VideoXpRenderer::VideoLength() const { return film ? static_cast<int>(std::lround(film->Length())) : 0; }
int VideoXpRenderer::WatchedTime() const { return static_cast<int>(std::lround(position)); }

}  // namespace brisklane
