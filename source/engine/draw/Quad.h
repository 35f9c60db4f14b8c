#pragma once

#include <cstdint>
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

// The data that a renderer needs for one frame, in drawing order.
struct Frame {
    int width = 0;
    int height = 0;
    Paint background = 0xFF000000;
    std::vector<Clip> clips;
    std::vector<Quad> quads;
};

}  // namespace engine
