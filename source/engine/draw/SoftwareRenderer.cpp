#include "engine/draw/SoftwareRenderer.h"

#include <algorithm>

#include "engine/draw/Page.h"
#include "engine/draw/Rasteriser.h"

namespace engine {

namespace {
// Something must rest this long before it is worth keeping.
constexpr int restForBack = 3;
}  // namespace

const Pixels& SoftwareRenderer::Draw(const Frame& frame) {
    const std::size_t same = Unchanged(frame);
    if (same == frame.quads.size() && same == last.quads.size() && picture.width == frame.width) return picture;

    if (same < backSize) backSize = 0;
    if (same > backSize && restingFrames > 0) {
        resting = std::min(resting, same);
        ++restingFrames;
    } else {
        resting = same;
        restingFrames = same > backSize ? 1 : 0;
    }
    if (restingFrames >= restForBack && resting > backSize) {
        if (backSize == 0) {
            back = Pixels(frame.width, frame.height);
            std::ranges::fill(back.data, frame.background);
        }
        Cover(back, frame, backSize, resting);
        backSize = resting;
        restingFrames = 0;
    }

    if (picture.width != frame.width || picture.height != frame.height) picture = Pixels(frame.width, frame.height);
    if (backSize > 0)
        std::ranges::copy(back.data, picture.data.begin());
    else
        std::ranges::fill(picture.data, frame.background);
    Cover(picture, frame, backSize, frame.quads.size());
    last = frame;
    lostPages = Page::Lost();
    return picture;
}

// How many quads at the back of the picture are those of the last frame.
std::size_t SoftwareRenderer::Unchanged(const Frame& frame) const {
    if (frame.width != last.width || frame.height != last.height || frame.background != last.background) return 0;
    if (lostPages != Page::Lost()) return 0;
    const std::size_t count = std::min(frame.quads.size(), last.quads.size());
    std::size_t same = 0;
    while (same < count && frame.quads[same] == last.quads[same] &&
           frame.clips[frame.quads[same].clip] == last.clips[last.quads[same].clip])
        ++same;
    return same;
}

void SoftwareRenderer::Cover(Pixels& target, const Frame& frame, std::size_t first, std::size_t end) const {
    for (std::size_t i = first; i < end; ++i) DrawQuad(target, frame.quads[i], frame.clips[frame.quads[i].clip]);
}

}  // namespace engine
