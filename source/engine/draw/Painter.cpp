/*
 * Turns sprites, page parts and plain rectangles into quads in screen pixels, and puts them into
 * drawing order. Begin must come first, because it creates the clip for the whole frame that the
 * clip stack rests on. The Add functions place a unit square with the current view and pass it to
 * Add(Quad), which drops it if the current clip is empty and otherwise appends it to one shared
 * list. Groups are ranges of that list, so Finish sorts the small groups and then copies their
 * quads in order.
 */
#include "engine/draw/Painter.h"

#include <algorithm>
#include <array>
#include <limits>

namespace engine {

namespace {

constexpr float spriteUnit = 0.01f;

// A section of a sprite along one axis, and where it is drawn.
struct Stretch {
    // The first pair is in units of the sprite, the second in units of the rectangle, counted from
    // its left or upper edge.
    float from, to;
    float placeFrom, placeTo;

    // Both cuts move the other pair in proportion. If 0 to 10 is placed on 0 to 20, cutting the
    // source at 2 moves `placeFrom` to 4.
    void CutSource(float low, float high) {
        const float scale = to > from ? (placeTo - placeFrom) / (to - from) : 0;
        if (from < low) placeFrom += (low - from) * scale, from = low;
        if (to > high) placeTo -= (to - high) * scale, to = high;
    }
    void CutPlace(float low, float high) {
        const float scale = placeTo > placeFrom ? (to - from) / (placeTo - placeFrom) : 0;
        if (placeFrom < low) from += (low - placeFrom) * scale, placeFrom = low;
        if (placeTo > high) to -= (placeTo - high) * scale, placeTo = high;
    }
    // A stretch that lies wholly outside a cut ends up reversed, so this tests for more than equal
    // ends.
    bool IsEmpty() const { return to <= from || placeTo <= placeFrom; }
};

// Splits a sprite along one axis, into its first border, its middle and its last border.
std::array<Stretch, 3> Stretches(float length, float first, float last, float place, float borderScale) {
    float placeFirst = first * borderScale, placeLast = last * borderScale;
    // Borders that do not fit shrink in proportion: 30 and 10 on a length of 20 become 15 and 5,
    // and the middle is empty.
    if (const float both = placeFirst + placeLast; both > place) {
        placeFirst *= place / both;
        placeLast *= place / both;
    }
    return {{{0, first, 0, placeFirst},
             {first, length - last, placeFirst, place - placeLast},
             {length - last, length, place - placeLast, place}}};
}

}  // namespace

// The channels are multiplied by the clamped alpha, so none can exceed it. Full red at half
// opacity becomes 0x80800000.
Paint ToPaint(Color color) {
    const float alpha = std::clamp(color.a, 0.0f, 1.0f);
    const auto channel = [alpha](float value) {
        return static_cast<std::uint32_t>(std::clamp(value, 0.0f, 1.0f) * alpha * 255 + 0.5f);
    };
    return static_cast<std::uint32_t>(alpha * 255 + 0.5f) << 24 | channel(color.r) << 16 | channel(color.g) << 8 |
           channel(color.b);
}

Paint Faded(Paint paint, float alpha) {
    if (alpha >= 1) return paint;
    const auto factor = static_cast<std::uint32_t>(std::max(alpha, 0.0f) * 256);
    // Scales two channels at a time. The factor is at most 255 here, so each product fits into 16
    // bits and cannot spill into its neighbour. White at 0.5 becomes 0x7F7F7F7F.
    return ((paint & 0x00FF00FF) * factor >> 8 & 0x00FF00FF) | ((paint >> 8 & 0x00FF00FF) * factor & 0xFF00FF00);
}

// A larger depth is further away and is drawn earlier. The sort is not stable, so `first` finally
// keeps groups of equal order in the sequence in which they were begun.
bool Painter::IsBehind(const Group& a, const Group& b) {
    if (a.view != b.view) return a.view < b.view;
    if (a.order.layer != b.order.layer) return a.order.layer < b.order.layer;
    if (a.order.order != b.order.order) return a.order.order < b.order.order;
    if (a.order.depth != b.order.depth) return a.order.depth > b.order.depth;
    if (a.order.age != b.order.age) return a.order.age < b.order.age;
    return a.first < b.first;
}

void Painter::Begin(int width, int height, Paint background) {
    frame.width = width;
    frame.height = height;
    frame.background = background;
    frame.clips.assign(1, {{0, 0, width, height}});
    clipStack.assign(1, 0);
    groups.clear();
    added.clear();
    viewIndex = 0;
}

// An open group keeps the view index it was begun with. Call BeginGroup after this, or new quads
// use the new transform but are still sorted with the old view.
void Painter::BeginView(const Affine& worldToScreen) {
    view = worldToScreen;
    ++viewIndex;
}

void Painter::BeginGroup(const Order& order) {
    // A group ends where the next one begins. Finish closes the last one.
    if (!groups.empty()) groups.back().last = added.size();
    groups.push_back({viewIndex, order, added.size(), added.size()});
}

void Painter::PushClip(const Rect& rect, const Affine& toWorld, float above, float below) {
    const Affine toScreen = view * toWorld;
    // Clips are upright in screen pixels, so a turned rectangle is clipped to the box around it.
    Vec2 low{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()}, high = -low;
    for (const Vec2 corner : {rect.position, Vec2{rect.Right(), rect.position.y}, Vec2{rect.position.x, rect.Top()},
                              Vec2{rect.Right(), rect.Top()}}) {
        const Vec2 point = toScreen * corner;
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    const FadingClip& outer = frame.clips[clipStack.back()];
    // Keeps an edge inside the outer clip. If that spans 0 to 100 and the rectangle 150 to 200,
    // both edges become 100, and Add drops whatever is drawn there.
    const auto within = [](float value, int from, int to) {
        return static_cast<int>(
            std::clamp(std::round(value), static_cast<float>(from), static_cast<float>(std::max(from, to))));
    };
    FadingClip clip{{within(low.x, outer.left, outer.right), within(low.y, outer.top, outer.bottom),
                     within(high.x, outer.left, outer.right), within(high.y, outer.top, outer.bottom)},
                    outer.fade};
    // A clip with its own fade replaces the outer fade. Otherwise it inherits it.
    if (above + below > 0 && rect.size.y > 0) {
        const float pixels = (high.y - low.y) / rect.size.y;
        const auto row = [](float y) { return static_cast<int>(std::round(y)); };
        // The rows come from the edges before clipping, so the fade stays attached to the
        // rectangle when the outer clip cuts it.
        clip.fade = {row(low.y), row(low.y + above * pixels), row(high.y - below * pixels), row(high.y)};
    }
    // Quads store the index in 16 bits. Once 65536 clips exist, the stack refers to the last one,
    // but still grows so that each PopClip finds its entry.
    if (frame.clips.size() <= std::numeric_limits<std::uint16_t>::max()) frame.clips.push_back(clip);
    clipStack.push_back(static_cast<std::uint16_t>(frame.clips.size() - 1));
}

void Painter::PopClip() { clipStack.pop_back(); }

void Painter::Add(const Quad& quad) {
    const Clip& clip = frame.clips[clipStack.back()];
    if (clip.left >= clip.right || clip.top >= clip.bottom) return;
    if (groups.empty()) BeginGroup({});
    added.push_back(quad);
    added.back().clip = clipStack.back();
}

void Painter::Add(const Page* page, const Rect& source, const Affine& toWorld, Paint paint, Blend blend) {
    // The last transform takes the unit square, with y pointing down, to the centred square with y
    // pointing up.
    Add({page, source, view * toWorld * Affine{1, 0, 0, -1, -0.5f, 0.5f}, paint, blend});
}

void Painter::Add(const Sprite& sprite, const Affine& toWorld, Paint paint, Blend blend) {
    if (!sprite) return;
    const Rect part = sprite.Part();
    const Vec2 size = sprite.Size(), pivot = sprite.Pivot();
    // A sprite of 100 x 100 with a central pivot and a part of 50 x 40 at (10, 20) has its upper
    // left corner at (-0.4, 0.3).
    const Affine fromUnit{part.size.x * spriteUnit,
                          0,
                          0,
                          -part.size.y * spriteUnit,
                          (part.position.x - pivot.x * size.x) * spriteUnit,
                          ((1 - pivot.y) * size.y - part.position.y) * spriteUnit};
    Add({sprite.GetPage(), sprite.Source(), view * toWorld * fromUnit, paint, blend});
}

void Painter::Add(const Sprite& sprite, const Rect& rect, const Affine& toWorld, Paint paint, float borderScale,
                  float fill, FillFrom from, Blend blend) {
    if (rect.size.x <= 0 || rect.size.y <= 0 || fill <= 0) return;
    const Affine toScreen = view * toWorld;
    const auto add = [&](const Rect& source, const Stretch& x, const Stretch& y) {
        const Affine fromUnit{x.placeTo - x.placeFrom, 0, 0, -(y.placeTo - y.placeFrom), rect.position.x + x.placeFrom,
                              rect.Top() - y.placeFrom};
        Add({sprite.GetPage(), source, toScreen * fromUnit, paint, blend});
    };

    const bool sideways = from == FillFrom::Left || from == FillFrom::Right;
    const bool fromStart = from == FillFrom::Left || from == FillFrom::Top;
    const float length = sideways ? rect.size.x : rect.size.y;
    const float shown = length * std::min(fill, 1.0f);
    // The visible range along the filled axis. A quarter of 200, filled from the right, is 150 to
    // 200.
    const float cutFrom = fromStart ? 0 : length - shown, cutTo = fromStart ? shown : length;
    if (!sprite) {
        Stretch x{0, 1, 0, rect.size.x}, y{0, 1, 0, rect.size.y};
        (sideways ? x : y).CutPlace(cutFrom, cutTo);
        add({}, x, y);
        return;
    }

    // Shrink a sprite with borders instead of cutting it, so that a progress bar keeps its round end. Cut it only when
    // nothing but its borders is left.
    const Sprite::Border border = sprite.GetBorder();
    const float ends = (sideways ? border.left + border.right : border.top + border.bottom) * borderScale;
    // With borders of 20 on a length of 200, half a fill is laid out on 100. A fill of 0.05 shows
    // 10, but is laid out on 40 and then cut. Without borders, the full length is laid out and
    // cut.
    const float drawn = ends > 0 ? std::min(std::max(shown, ends), length) : length;
    const float start = fromStart ? 0 : length - drawn;
    auto columns = Stretches(sprite.Size().x, border.left, border.right, sideways ? drawn : rect.size.x, borderScale);
    auto rows = Stretches(sprite.Size().y, border.top, border.bottom, sideways ? rect.size.y : drawn, borderScale);
    for (Stretch& stretch : sideways ? columns : rows) {
        // The stretches count from the start of the drawn length, but the cut counts from the
        // rectangle, so move them first.
        stretch.placeFrom += start;
        stretch.placeTo += start;
        stretch.CutPlace(cutFrom, cutTo);
    }

    const Rect part = sprite.Part(), source = sprite.Source();
    // Page pixels for each unit of the sprite, because the part may be stored at another
    // resolution.
    const Vec2 density{source.size.x / part.size.x, source.size.y / part.size.y};
    // The page holds just this part of the sprite. Cutting the source also moves the place, so the
    // rest is left empty instead of being covered by stretched pixels.
    for (Stretch& column : columns) column.CutSource(part.position.x, part.Right());
    for (Stretch& row : rows) {
        row.CutSource(part.position.y, part.Top());
        for (const Stretch& column : columns) {
            // Borders of zero give empty stretches, so a sprite without borders adds at most one
            // quad.
            if (row.IsEmpty() || column.IsEmpty()) continue;
            const Vec2 corner = Vec2{column.from, row.from} - part.position;
            add({source.position + corner * density, Vec2{column.to - column.from, row.to - row.from} * density},
                column, row);
        }
    }
}

const Frame& Painter::Finish() {
    // This must happen before the sort, after which the last group in the list may be another one.
    if (!groups.empty()) groups.back().last = added.size();
    std::ranges::sort(groups, IsBehind);
    frame.quads.clear();
    for (const Group& group : groups)
        frame.quads.insert(frame.quads.end(), added.begin() + std::ptrdiff_t(group.first),
                           added.begin() + std::ptrdiff_t(group.last));
    return frame;
}

}  // namespace engine
