/*
 * Redraws only the tiles of 128 x 32 pixels whose contents differ from what they last showed. Draw
 * first takes over the wanted quads, except slight changes that may wait. HashQuads then goes
 * through them from back to front and gives each tile a hash and a list of its visible quads.
 * Tiles whose hash differs from the one drawn last are drawn anew. Before that, UpdateBackSize
 * decides how many quads at the start of the list belong in `back`, which DrawTile copies before
 * it draws the rest.
 */
#include "engine/draw/SoftwareRenderer.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

#include "engine/core/WorkerPool.h"
#include "engine/draw/Page.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Rasteriser.h"

namespace engine {

namespace {

// Quads that move or fade slowly are updated in every third frame, or as soon as they are off by this many pixels or
// colour steps.
constexpr int framesToFollow = 3;
constexpr float farBehind = 0.5f;
constexpr int shadesBehind = 8;
// Quads must stay the same for this many frames before they are drawn to `back`. Slowly moving quads are updated within
// this time, so they are never kept.
constexpr int framesUntilKept = framesToFollow;
constexpr int tileWidth = 128;
constexpr int tileHeight = 32;
// The number of quads in all tiles from which it pays to use several threads. Fewer are drawn before other threads have
// woken up.
constexpr std::size_t minParallelQuads = 600;

bool IsNearly(const Quad& shown, Quad wanted) {
    // Inside the quad, the offset is a blend of the offsets at the corners, so no point is further
    // off than the worst corner.
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
        const Vec2 behind = wanted.place * corner - shown.place * corner;
        if (std::max(std::abs(behind.x), std::abs(behind.y)) > farBehind) return false;
    }
    for (const int shift : {0, 8, 16, 24})
        if (std::abs(static_cast<int>(wanted.paint >> shift & 255) - static_cast<int>(shown.paint >> shift & 255)) >
            shadesBehind)
            return false;
    // With place and paint made equal, the comparison finds any other difference, and such a
    // change can't wait.
    wanted.place = shown.place;
    wanted.paint = shown.paint;
    return wanted == shown;
}

// The result depends on the order of the values, so swapping two overlapping quads changes a
// tile's hash. Each step can be reversed, so from the same `hash`, different values give different
// results.
std::uint64_t CombineHash(std::uint64_t hash, std::uint64_t value) {
    hash = (hash ^ value) * 0x9E3779B97F4A7C15u;
    return hash ^ hash >> 32;
}

std::uint64_t HashOf(const Quad& quad, const Clip& clip) {
    // These are 14 numbers of 4 bytes, which make exactly the seven 64-bit values below. Padding
    // or another field would stop the bit_cast from compiling.
    struct Numbers {
        Rect source;
        Affine place;
        Clip clip;
    };
    std::uint64_t hash = CombineHash(quad.page ? quad.page->Id() : 0, static_cast<std::uint64_t>(quad.paint) << 8 |
                                                                          static_cast<std::uint64_t>(quad.blend));
    for (const std::uint64_t two : std::bit_cast<std::array<std::uint64_t, 7>>(Numbers{quad.source, quad.place, clip}))
        hash = CombineHash(hash, two);
    return hash;
}

// Returns the whole pixels around the quad, limited to `clip`. With tx = 10.5, a = -4 and c = 2,
// the quad reaches from 6.5 to 12.5, so left is 6 and right is 13.
Clip AreaOf(const Quad& quad, const Clip& clip) {
    const Affine& place = quad.place;
    const auto stretch = [](float start, float one, float other, int low, int high) {
        const float from = std::floor(start + std::min(0.0f, one) + std::min(0.0f, other));
        const float to = std::ceil(start + std::max(0.0f, one) + std::max(0.0f, other));
        return std::pair(static_cast<int>(std::clamp(from, static_cast<float>(low), static_cast<float>(high))),
                         static_cast<int>(std::clamp(to, static_cast<float>(low), static_cast<float>(high))));
    };
    // An empty clip may have its right edge left of its left edge. The maximum keeps the limits in
    // the order that std::clamp requires, and the result is still empty.
    const auto [left, right] = stretch(place.tx, place.a, place.c, clip.left, std::max(clip.left, clip.right));
    const auto [top, bottom] = stretch(place.ty, place.b, place.d, clip.top, std::max(clip.top, clip.bottom));
    return {left, top, right, bottom};
}

Clip Overlap(const Clip& a, const Clip& b) {
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom)};
}
bool IsEmpty(const Clip& clip) { return clip.left >= clip.right || clip.top >= clip.bottom; }

// Draws a part of a quad. Rows that fade are drawn one by one.
void DrawFading(Pixels& target, Quad quad, const Clip& area, const Fade& fade) {
    // Each strip fades the original paint. Fading `quad.paint` again would add up from row to row.
    const Paint paint = quad.paint;
    for (int y = area.top, end = y; y < area.bottom; y = end) {
        end = fade.Affects(y, y + 1) ? y + 1 : std::min(area.bottom, fade.fullTo);
        quad.paint = Faded(paint, fade.At(static_cast<float>(y) + 0.5f));
        DrawQuad(target, quad, {area.left, y, area.right, end});
    }
}

}  // namespace

const Pixels& SoftwareRenderer::Draw(const Frame& frame) {
    if (frame.width != image.width || frame.height != image.height || frame.background != background) Begin(frame);
    UpdateQuads(frame.quads);
    const std::size_t same = HashQuads(frame);

    changed.clear();
    std::vector<Tile*> stale;
    for (Tile& tile : tiles) {
        if (tile.shown == tile.wanted) continue;
        // Report neighbouring tiles in a row as one area.
        if (!changed.empty() && changed.back().top == tile.area.top && changed.back().right == tile.area.left)
            changed.back().right = tile.area.right;
        else
            changed.push_back(tile.area);
        stale.push_back(&tile);
    }
    // Even if no tile looks different, a hidden quad that is part of `back` may have changed. Then
    // go on, so that UpdateBackSize discards the outdated parts.
    if (stale.empty() && same >= backSize) return image;

    // This must come before the tiles are drawn, because they read `backSize` and may draw to
    // `back`, which is allocated here, before other threads start.
    UpdateBackSize(same);
    const auto draw = [&](std::size_t index) { DrawTile(frame, *stale[index]); };
    std::size_t due = 0;
    for (const Tile* tile : stale)
        due += std::ranges::count_if(tile->visible, [tile](std::size_t index) { return index >= tile->back; });
    if (due < minParallelQuads)
        for (std::size_t index = 0; index < stale.size(); ++index) draw(index);
    else
        WorkerPool::ParallelFor(stale.size(), draw);
    return image;
}

void SoftwareRenderer::Begin(const Frame& frame) {
    image = Pixels(frame.width, frame.height);
    back = {};
    background = frame.background;
    // Rounded up, so a width of 300 gives 3 columns, the last one 44 pixels wide.
    columns = (frame.width + tileWidth - 1) / tileWidth;
    tiles.clear();
    for (int top = 0; top < frame.height; top += tileHeight)
        for (int left = 0; left < frame.width; left += tileWidth)
            tiles.push_back(
                {{left, top, std::min(left + tileWidth, frame.width), std::min(top + tileHeight, frame.height)}});
    // Without earlier states, HashQuads counts no quad as unchanged, so nothing is taken for part
    // of the new, empty `back`.
    quadStates.clear();
    backSize = 0;
    unchangedFrames = 0;
}

// Updates the quads that have changed. Neighbouring ones are updated in the same frame, because they usually belong to
// one object.
void SoftwareRenderer::UpdateQuads(const std::vector<Quad>& wanted) {
    const bool isTime = ++frames % framesToFollow == 0;
    const std::size_t known = std::min(quads.size(), wanted.size());
    quads.resize(wanted.size());
    std::size_t first = 0;
    bool mayWait = !isTime;
    // Collects runs of changed quads. An unchanged quad ends a run, and so does the extra step
    // past the last index. One quad that is new or too far off makes its whole run update now.
    for (std::size_t index = 0; index <= wanted.size(); ++index) {
        if (index < wanted.size() && (index >= known || !(quads[index] == wanted[index]))) {
            mayWait = mayWait && index < known && IsNearly(quads[index], wanted[index]);
            continue;
        }
        if (!mayWait) std::copy(wanted.data() + first, wanted.data() + index, quads.data() + first);
        first = index + 1;
        mayWait = !isTime;
    }
}

// Returns how many quads at the back are the same as in the last frame.
std::size_t SoftwareRenderer::HashQuads(const Frame& frame) {
    for (Tile& tile : tiles) {
        // Not 0, which `shown` has before the first drawing. So even a tile without quads is drawn
        // once and gets its background.
        tile.wanted = 1;
        tile.visible.clear();
        tile.isCovered = false;
    }
    const std::size_t before = quadStates.size();
    quadStates.resize(quads.size());
    std::size_t same = 0;
    for (std::size_t index = 0; index < quadStates.size(); ++index) {
        const std::uint64_t last = quadStates[index].hash;
        HashQuad(frame, index);
        // Counts only an unbroken series from the first quad. If quad 3 differs, the result is 3,
        // whatever follows.
        if (same == index && index < before && quadStates[index].hash == last) ++same;
    }
    return same;
}

void SoftwareRenderer::HashQuad(const Frame& frame, std::size_t index) {
    const Quad& quad = quads[index];
    QuadState& state = quadStates[index];
    const FadingClip& clip = frame.clips[quad.clip];
    state = {AreaOf(quad, Overlap(clip, {0, 0, frame.width, frame.height})), HashOf(quad, clip)};
    if (IsEmpty(state.area) || quad.paint == 0) return;
    // A fade counts only if it touches this quad, so that a change elsewhere in the clip doesn't
    // redraw its tiles.
    const bool fades = clip.fade.Affects(state.area.top, state.area.bottom);
    if (fades)
        for (const std::uint64_t bits : std::bit_cast<std::array<std::uint64_t, 2>>(clip.fade))
            state.hash = CombineHash(state.hash, bits);
    // Right and bottom are exclusive, hence the - 1: an area that ends at 256 stops in column 1.
    // Without it, areas at the edge of the image would reach tiles that don't exist.
    for (int row = state.area.top / tileHeight; row <= (state.area.bottom - 1) / tileHeight; ++row)
        for (int column = state.area.left / tileWidth; column <= (state.area.right - 1) / tileWidth; ++column) {
            Tile& tile = tiles[static_cast<std::size_t>(row * columns + column)];
            // Start the tile again from this quad, so that changes behind it neither alter the
            // hash nor get drawn. A fading quad lets the background through and can't do this.
            if (!fades && Overlap(state.area, tile.area) == tile.area && Hides(quad, tile.area)) {
                tile.wanted = 1;
                tile.visible.clear();
                tile.isCovered = true;
            }
            tile.wanted = CombineHash(tile.wanted, state.hash);
            tile.visible.push_back(index);
        }
}

void SoftwareRenderer::UpdateBackSize(std::size_t same) {
    if (same <= backSize) {
        unchangedFrames = 0;
        if (same == backSize) return;
        backSize = same;
        // Quads can't be removed from `back`, so tiles that contain too many start again from the
        // background.
        for (Tile& tile : tiles)
            if (tile.back > backSize) tile.back = 0;
        return;
    }
    // Keeps the smallest count of the run. With 50, 40 and 45 unchanged quads in three drawn
    // frames, `backSize` becomes 40.
    unchanged = unchangedFrames > 0 ? std::min(unchanged, same) : same;
    if (++unchangedFrames < framesUntilKept) return;
    backSize = unchanged;
    unchangedFrames = 0;
    if (back.data.empty()) back = Pixels(image.width, image.height);
}

// Updates `back` in this tile, if it is used and visible, and draws the other quads over it.
void SoftwareRenderer::DrawTile(const Frame& frame, Tile& tile) {
    const auto cover = [&](Pixels& target, std::size_t first, std::size_t end) {
        for (const std::size_t index : tile.visible)
            if (index >= first && index < end)
                DrawFading(target, quads[index], Overlap(quadStates[index].area, tile.area),
                           frame.clips[quads[index].clip].fade);
    };
    const auto eachRow = [&tile](const auto& work) {
        for (int y = tile.area.top; y < tile.area.bottom; ++y) work(y);
    };
    const int left = tile.area.left, right = tile.area.right;
    // Each tile writes only to its own area and its own fields, so several can be drawn at once. A
    // covered tile needs no background, because its first quad replaces every pixel.
    if (backSize == 0) {
        if (!tile.isCovered) eachRow([&](int y) { std::fill(image.Row(y) + left, image.Row(y) + right, background); });
    } else if (!tile.isCovered || tile.visible.front() < backSize) {
        if (tile.back == 0) eachRow([&](int y) { std::fill(back.Row(y) + left, back.Row(y) + right, background); });
        // Adds only the quads that this tile of `back` doesn't contain yet.
        cover(back, tile.back, backSize);
        tile.back = backSize;
        eachRow([&](int y) { std::copy(back.Row(y) + left, back.Row(y) + right, image.Row(y) + left); });
    }
    cover(image, backSize, quads.size());
    tile.shown = tile.wanted;
}

}  // namespace engine
