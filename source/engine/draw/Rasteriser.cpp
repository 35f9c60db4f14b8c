/*
 * Draws quads into an image on the CPU, two pixels at a time. DrawQuad limits the clip to the
 * target and picks a version of Draw for the blend and for whether a paint must be applied. Draw
 * inverts the quad's transform, finds the span of each row that lies inside the quad, and fills,
 * copies or samples that span. Colours stay premultiplied throughout, which Mix relies on. Hides
 * answers separately whether a quad covers an area with opaque pixels. Fades are not applied here,
 * since a plain Clip carries none.
 */
#include "engine/draw/Rasteriser.h"

#include <array>
#include <cmath>
#include <cstring>
#include <optional>
#include <utility>

#include "engine/draw/Page.h"

namespace engine {

namespace {

// Two pixels, as bytes and as 16-bit integers. The larger type has room for products with weights up to 256.
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using Wide = std::uint16_t __attribute__((vector_size(16)));

// Reads eight bytes, so the pixel after this one must exist too. Copying them avoids any demand on
// alignment.
inline Wide Load(const std::uint32_t* pixels) {
    Bytes bytes;
    std::memcpy(&bytes, pixels, sizeof(bytes));
    return __builtin_convertvector(bytes, Wide);
}
// Keeps the low byte of each channel, so values must already be at most 255.
inline void Store(std::uint32_t* pixels, Wide value) {
    const Bytes bytes = __builtin_convertvector(value, Bytes);
    std::memcpy(pixels, &bytes, sizeof(bytes));
}
// The second pixel is left transparent, so that the end of a row can be handled without touching
// memory behind it.
inline Wide LoadOne(const std::uint32_t* pixel) {
    const std::array<std::uint32_t, 2> pair{*pixel, 0};
    return Load(pair.data());
}
inline void StoreOne(std::uint32_t* pixel, Wide value) {
    std::array<std::uint32_t, 2> pair;
    Store(pair.data(), value);
    *pixel = pair[0];
}
inline Wide Spread(int value) { return Wide{} + static_cast<std::uint16_t>(value); }

// The weights of two neighbouring pixels, for each of 256 steps between them.
struct Weights {
    // The first four channels belong to the left pixel, the others to the right one. Step 64 gives
    // 192 and 64. Both always add up to 256, so a shift by 8 restores the range.
    std::array<Wide, 256> across;
    Weights() {
        for (int step = 0; step < 256; ++step) {
            const auto far = static_cast<std::uint16_t>(step), near = static_cast<std::uint16_t>(256 - step);
            across[static_cast<std::size_t>(step)] = Wide{near, near, near, near, far, far, far, far};
        }
    }
};
const Weights weights;

Wide TwoPixels(Paint paint) {
    const std::array<std::uint32_t, 2> pair{paint, paint};
    return Load(pair.data());
}
// Converts a paint to factors from 0 to 256, for two pixels.
Wide Factors(Paint paint) {
    // Turns 255 into 256, so that multiplying and shifting by 8 leaves a channel unchanged at full
    // strength. Values below 128 stay as they are.
    const Wide value = TwoPixels(paint);
    return value + (value >> 7);
}

template <Blend blend>
inline Wide Mix(Wide source, Wide below) {
    if constexpr (blend == Blend::Additive) {
        // A sum is at most 510, which fits into 16 bits, so it can be limited afterwards.
        const Wide sum = source + below;
        return sum > 255 ? Spread(255) : sum;
    } else {
        const Wide alpha = __builtin_shufflevector(source, source, 3, 3, 3, 3, 7, 7, 7, 7);
        // Alpha 255 gives the factor 0 and hides what is below, alpha 0 gives 256 and keeps it. No
        // limit is needed, because a premultiplied channel is not above its alpha.
        return source + (below * (256 - alpha - (alpha >> 7)) >> 8);
    }
}

// `to` is not included.
struct Span {
    int from;
    int to;
};

// Returns the integers in `within` for which 0 <= start + step * integer < 1.
Span WithinUnit(float start, float step, Span within) {
    // Without a step, the value is the same along the row, so either the whole range fits or
    // nothing does.
    if (std::abs(step) < 1e-9f) return start >= 0 && start < 1 ? within : Span{0, 0};
    float low = -start / step;
    float high = (1 - start) / step;
    if (step < 0) std::swap(low, high);
    // Rounding both limits up gives a range without its end: start -1 and step 0.25 give 4 to 8,
    // so integers 4 to 7. Clamping comes before the conversion, because a tiny step can give
    // limits too large for an int.
    low = std::clamp(std::ceil(low), static_cast<float>(within.from), static_cast<float>(within.to));
    high = std::clamp(std::ceil(high), static_cast<float>(within.from), static_cast<float>(within.to));
    return {static_cast<int>(low), static_cast<int>(high)};
}

template <Blend blend>
void FillRow(std::uint32_t* to, int count, Wide colour) {
    // An opaque colour ignores what is below, so nothing has to be read. `count` must be at least
    // 1, and both pixels in `colour` must be the same.
    if (blend == Blend::Normal && colour[3] == 255) {
        StoreOne(to, colour);
        std::fill(to + 1, to + count, to[0]);
        return;
    }
    int x = 0;
    for (; x + 2 <= count; x += 2) Store(to + x, Mix<blend>(colour, Load(to + x)));
    if (x < count) StoreOne(to + x, Mix<blend>(colour, LoadOne(to + x)));
}

// Copies pixels one to one, without a filter.
template <Blend blend, bool painted>
void CopyRow(std::uint32_t* to, int count, const std::uint32_t* from, Wide factors) {
    const auto paint = [factors](Wide value) { return painted ? value * factors >> 8 : value; };
    int x = 0;
    for (; x + 2 <= count; x += 2) {
        std::uint64_t pair;
        std::memcpy(&pair, from + x, sizeof(pair));
        // Two fully transparent pixels change nothing in either blend mode.
        if (pair == 0) continue;
        Store(to + x, Mix<blend>(paint(Load(from + x)), Load(to + x)));
    }
    if (x < count) StoreOne(to + x, Mix<blend>(paint(LoadOne(from + x)), LoadOne(to + x)));
}

// A position on the page level, in pixels: 1.5 is stored as 98304. The whole part selects the
// upper left of the four pixels that are mixed.
struct Walk {
    std::int32_t u, v;          // with 16 fractional bits
    std::int32_t stepU, stepV;  // for each pixel to the right
};

// Returns the colour of a row, for two pixels, if it is the same everywhere, as in plain areas and vertical gradients.
std::optional<Wide> FindPlainColour(const Page::Level& level, const Walk& walk, int count) {
    // Valid only for a walk that stays in one row, since `stepV` is ignored. The range includes
    // the right neighbour of the last pixel, because the filter would read it.
    const int first = walk.u >> 16, last = (walk.u + walk.stepU * (count - 1)) >> 16;
    const int left = std::min(first, last), right = std::max(first, last) + 1;
    const std::uint32_t* upper = level.pixels + std::ptrdiff_t(walk.v >> 16) * level.width;
    const std::uint32_t* lower = upper + level.width;
    const auto isPlain = [left, right](const std::uint32_t* row) {
        // Comparing the row with itself, shifted by one, finds out whether all its pixels are
        // equal.
        return std::equal(row + left, row + right, row + left + 1);
    };
    if (!isPlain(upper) || !isPlain(lower)) return {};
    const int down = walk.v >> 8 & 255;
    return (TwoPixels(upper[left]) * static_cast<std::uint16_t>(256 - down) +
            TwoPixels(lower[left]) * static_cast<std::uint16_t>(down)) >>
           8;
}

// Samples the page along a straight line. If `flat` is true, the line stays in one row.
template <Blend blend, bool painted, bool flat>
void SampleRow(std::uint32_t* to, int count, const Page::Level& level, Walk walk, Wide factors) {
    // Mixes two rows, then weights the left and right pixel without adding them yet. It reads one
    // pixel further to the right and one row further down than the position.
    const auto sample = [&level](std::int32_t u, std::int32_t v) {
        const std::uint32_t* upper = level.pixels + std::ptrdiff_t(v >> 16) * level.width + (u >> 16);
        const int down = v >> 8 & 255;
        const Wide rows = (Load(upper) * static_cast<std::uint16_t>(256 - down) +
                           Load(upper + level.width) * static_cast<std::uint16_t>(down)) >>
                          8;
        return rows * weights.across[static_cast<std::size_t>(u >> 8 & 255)];
    };
    const auto next = [&walk] {
        walk.u += walk.stepU;
        if constexpr (!flat) walk.v += walk.stepV;
    };
    int x = 0;
    for (; x < count; x += 2) {
        // With an odd count, the last round has one pixel, and the second half stays zero and is
        // not stored.
        const bool both = x + 1 < count;
        const Wide first = sample(walk.u, walk.v);
        next();
        const Wide second = both ? sample(walk.u, walk.v) : Wide{};
        next();
        // Regroups the halves, so that one addition finishes both pixels. The weights add up to
        // 256, so a sum is at most 65280 and fits into 16 bits.
        const Wide near = __builtin_shufflevector(first, second, 0, 1, 2, 3, 8, 9, 10, 11);
        const Wide far = __builtin_shufflevector(first, second, 4, 5, 6, 7, 12, 13, 14, 15);
        Wide value = (near + far) >> 8;
        if constexpr (painted) value = value * factors >> 8;
        if (both)
            Store(to + x, Mix<blend>(value, Load(to + x)));
        else
            StoreOne(to + x, Mix<blend>(value, LoadOne(to + x)));
    }
}

template <Blend blend, bool painted>
void Draw(Pixels& target, const Quad& quad, const Clip& clip) {
    const Affine& place = quad.place;
    const float turn = place.a * place.d - place.b * place.c;
    // A quad without area has nothing to draw, and the inverse below divides by this value.
    if (std::abs(turn) < 1e-6f) return;
    // The corners lie 0, b, d and b + d below `ty`. For b = 3 and d = -5, the quad reaches from -5
    // to 3.
    const float bottom = std::max(0.0f, place.b) + std::max(0.0f, place.d);
    const float top = std::min(0.0f, place.b) + std::min(0.0f, place.d);
    const int firstRow = static_cast<int>(std::max(std::floor(place.ty + top), static_cast<float>(clip.top)));
    const int lastRow = static_cast<int>(std::min(std::ceil(place.ty + bottom), static_cast<float>(clip.bottom)));
    if (firstRow >= lastRow) return;
    // Start sampling at the left edge of the whole quad, so that its pixels are the same however it is clipped.
    const float left = std::floor(place.tx + std::min(0.0f, place.a) + std::min(0.0f, place.c));

    // How far one pixel to the right, or down, moves in the quad's unit square.
    const float acrossX = place.d / turn, acrossY = -place.b / turn;
    const float downX = -place.c / turn, downY = place.a / turn;
    const Wide factors = Factors(quad.paint);

    Page::Level level{};
    float scaleU = 0, scaleV = 0, originU = 0, originV = 0;
    bool flat = false, copied = false;
    if (quad.page) {
        // One level serves both axes, so the length is the geometric mean of the two sides.
        const int index = quad.page->LevelFor(std::sqrt(quad.source.size.x * quad.source.size.y), place.Zoom());
        const float shrink = 1.0f / static_cast<float>(1 << index);
        level = quad.page->GetLevel(index);
        scaleU = quad.source.size.x * shrink;
        scaleV = quad.source.size.y * shrink;
        // The centre of pixel 10 is at 10.5. Subtracting a half makes that 10 with no fraction, so
        // the filter returns this pixel alone.
        originU = quad.source.position.x * shrink - 0.5f;
        originV = quad.source.position.y * shrink - 0.5f;
        flat = acrossY == 0;
        const auto isWhole = [](float value) { return std::abs(value - std::round(value)) < 1.0f / 64; };
        // If one page pixel falls on each screen pixel at a whole offset, the filter has nothing
        // to mix. Mirrored quads have a step of -1 and fail this test, as copying runs forwards.
        copied = flat && downX == 0 && std::abs(acrossX * scaleU - 1) < 1e-4f && std::abs(downY * scaleV - 1) < 1e-4f &&
                 isWhole(place.tx - quad.source.position.x * shrink) &&
                 isWhole(place.ty - quad.source.position.y * shrink);
    }

    // The result has 64 bits, so that multiplying a step by a distance does not overflow before
    // the sum is narrowed.
    const auto fixed = [](float value) { return static_cast<std::int64_t>(std::floor(value * 65536.0f)); };

    // Draw a pixel if its centre is inside the quad. Test slightly beside the centre: if two quads share an edge
    // exactly there, they then neither overlap nor leave a gap.
    constexpr float middle = 0.5f + 1.0f / 256;
    const std::int64_t stepU = fixed(acrossX * scaleU), stepV = fixed(acrossY * scaleV);
    Span columns{};  // inside the quad's left and right edge
    for (int y = firstRow; y < lastRow; ++y) {
        const float rowY = static_cast<float>(y) + middle - place.ty;
        // The position in the unit square at column 0 of this row. Adding `acrossX` and `acrossY`
        // once for each column gives the others.
        const float startX = (middle - place.tx) * acrossX + rowY * downX;
        const float startY = (middle - place.tx) * acrossY + rowY * downY;
        // The left and right edge move from row to row only if the quad is slanted or turned.
        // Otherwise the first result is reused.
        if (y == firstRow || downX != 0) columns = WithinUnit(startX, acrossX, {clip.left, clip.right});
        const Span span = WithinUnit(startY, acrossY, columns);
        const int count = span.to - span.from;
        if (count <= 0) continue;
        std::uint32_t* to = target.Row(y) + span.from;
        if (!quad.page) {
            FillRow<blend>(to, count, TwoPixels(quad.paint));
            continue;
        }
        if (copied) {
            const float u = originU + (startX + acrossX * static_cast<float>(span.from)) * scaleU;
            const float v = originV + (startY + acrossY * static_cast<float>(span.from)) * scaleV;
            // Rounding removes the small offset in `middle`. With a quad at x = 5 and a source at
            // 20, column 5 gives 20.004, so pixel 20.
            const std::uint32_t* from = level.pixels + std::lround(v) * level.width + std::lround(u);
            CopyRow<blend, painted>(to, count, from, factors);
            continue;
        }
        // With `left` at 10, column 30 is reached by 20 equal steps even if the clip starts there,
        // so it gets the same rounding as in an unclipped row.
        const std::int64_t passed = span.from - static_cast<std::int64_t>(left);
        const Walk walk{static_cast<std::int32_t>(fixed(originU + (startX + acrossX * left) * scaleU) + passed * stepU),
                        static_cast<std::int32_t>(fixed(originV + (startY + acrossY * left) * scaleV) + passed * stepV),
                        static_cast<std::int32_t>(stepU), static_cast<std::int32_t>(stepV)};
        // A row of one colour needs no filter for each pixel. The paint is applied here, because
        // FillRow expects the final colour.
        if (const auto colour = flat ? FindPlainColour(level, walk, count) : std::nullopt)
            FillRow<blend>(to, count, painted ? *colour * factors >> 8 : *colour);
        else if (flat)
            SampleRow<blend, painted, true>(to, count, level, walk, factors);
        else
            SampleRow<blend, painted, false>(to, count, level, walk, factors);
    }
}

}  // namespace

void DrawQuad(Pixels& target, const Quad& quad, const Clip& clip) {
    // Draw writes without further checks, so the clip must lie inside the target.
    const Clip inside{std::max(clip.left, 0), std::max(clip.top, 0), std::min(clip.right, target.width),
                      std::min(clip.bottom, target.height)};
    // A paint of 0 adds nothing and covers nothing in either blend mode.
    if (inside.left >= inside.right || inside.top >= inside.bottom || quad.paint == 0) return;
    const bool painted = quad.paint != plainPaint;
    if (quad.blend == Blend::Additive)
        painted ? Draw<Blend::Additive, true>(target, quad, inside)
                : Draw<Blend::Additive, false>(target, quad, inside);
    else
        painted ? Draw<Blend::Normal, true>(target, quad, inside) : Draw<Blend::Normal, false>(target, quad, inside);
}

bool Hides(const Quad& quad, const Clip& area) {
    // Additive quads and translucent paints let the background through, whatever the page
    // contains.
    if (quad.blend != Blend::Normal || quad.paint >> 24 < 255 || quad.place.IsFlat()) return false;
    constexpr float margin = 0.25f;  // to the edge of the area; the centres of its pixels are further inside
    const float left = static_cast<float>(area.left) + margin, right = static_cast<float>(area.right) - margin;
    const float top = static_cast<float>(area.top) + margin, bottom = static_cast<float>(area.bottom) - margin;
    const Affine toUnit = quad.place.Inverse();
    // These starting values lie inside the unit square, so they cannot conceal a corner that is
    // outside.
    Vec2 low{1, 1}, high{0, 0};
    for (const Vec2 corner : {Vec2{left, top}, Vec2{right, top}, Vec2{left, bottom}, Vec2{right, bottom}}) {
        const Vec2 point = toUnit * corner;
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    // The transform is affine, so if the four corners are inside the quad, everything between them
    // is too.
    if (low.x < 0 || low.y < 0 || high.x > 1 || high.y > 1) return false;
    // For a turned quad, the box around the corners is larger than the area. This can make the
    // answer false without need, but does not skip a transparent pixel.
    return !quad.page ||
           quad.page->IsOpaque({quad.source.position + low * quad.source.size, (high - low) * quad.source.size});
}

}  // namespace engine
