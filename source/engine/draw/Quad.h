#pragma once

#include <cstdint>
#include <limits>
#include <vector>

#include "engine/core/Geometry.h"

namespace engine {

class Page;

enum class Blend : std::uint8_t { Normal, Additive };

// A colour with premultiplied alpha, as 0xAARRGGBB.
using Paint = std::uint32_t;
constexpr Paint plainPaint = 0xFFFFFFFF;

struct Quad {
    const Page* page = nullptr;  // if `nullptr`, the quad is filled with the paint alone
    Rect source;                 // in pixels of the page, y pointing down
    Affine place;                // from the unit square to screen pixels, y pointing down in both
    Paint paint = plainPaint;
    Blend blend = Blend::Normal;
    std::uint16_t clip = 0;  // index into the frame's clips
    bool operator==(const Quad&) const = default;
};

struct Clip {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;
    bool operator==(const Clip&) const = default;
};

// Rows of pixels in which everything fades out: upwards from `fullFrom` to `top`, and downwards from `fullTo` to
// `bottom`. By default, nothing fades.
struct Fade {
    int top = std::numeric_limits<int>::min();
    int fullFrom = top;
    int fullTo = std::numeric_limits<int>::max();
    int bottom = fullTo;

    // Returns the opacity at a height, from 0 to 1.
    float At(float y) const {
        const auto part = [](float distance, int length) {
            return distance > 0 ? distance / static_cast<float>(length) : 0;
        };
        if (y < static_cast<float>(fullFrom)) return part(y - static_cast<float>(top), fullFrom - top);
        if (y > static_cast<float>(fullTo)) return part(static_cast<float>(bottom) - y, bottom - fullTo);
        return 1;
    }
    // True if something between two rows fades.
    bool Affects(int from, int to) const { return from < fullFrom || to > fullTo; }
    bool operator==(const Fade&) const = default;
};

struct FadingClip : Clip {
    Fade fade = {};
};

// The data that a renderer needs for one frame, in drawing order.
struct Frame {
    int width = 0;
    int height = 0;
    Paint background = 0xFF000000;
    std::vector<FadingClip> clips;
    std::vector<Quad> quads;
};

}  // namespace engine
