#include "engine/draw/SoftwareRenderer.h"

#include <algorithm>

#include "engine/core/InParallel.h"
#include "engine/draw/Page.h"
#include "engine/draw/Rasteriser.h"

namespace engine {

namespace {
// Something must rest this long before it is worth keeping.
constexpr int restForBack = 3;
constexpr int bandHeight = 64;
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
    const std::size_t known = backSize;
    if (restingFrames >= restForBack && resting > backSize) {
        backSize = resting;
        restingFrames = 0;
    }

    for (Pixels* pixels : {&back, &picture})
        if (pixels->width != frame.width || pixels->height != frame.height) *pixels = Pixels(frame.width, frame.height);
    InParallel(std::size_t((frame.height + bandHeight - 1) / bandHeight), [&](std::size_t band) {
        const int top = int(band) * bandHeight;
        DrawRows(frame, known, top, std::min(top + bandHeight, frame.height));
    });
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

// Brings the back up to date, of which `known` quads are drawn already, and draws the rest over it.
void SoftwareRenderer::DrawRows(const Frame& frame, std::size_t known, int top, int bottom) {
    const auto cover = [&](Pixels& target, std::size_t first, std::size_t end) {
        for (std::size_t i = first; i < end; ++i) {
            Clip clip = frame.clips[frame.quads[i].clip];
            clip.top = std::max(clip.top, top);
            clip.bottom = std::min(clip.bottom, bottom);
            DrawQuad(target, frame.quads[i], clip);
        }
    };
    if (known == 0) std::fill(back.Row(top), back.Row(bottom), frame.background);
    cover(back, known, backSize);
    std::copy(back.Row(top), back.Row(bottom), picture.Row(top));
    cover(picture, backSize, frame.quads.size());
}

}  // namespace engine
