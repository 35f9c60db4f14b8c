#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <vector>

namespace engine {

// An image with premultiplied alpha. Pixels are 0xAARRGGBB, row by row from the top.
struct Pixels {
    int width = 0;
    int height = 0;
    std::vector<std::uint32_t> data;

    Pixels() = default;
    Pixels(int width, int height)
        : width(width), height(height), data(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}
    std::uint32_t* Row(int y) { return data.data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(width); }
    const std::uint32_t* Row(int y) const {
        return data.data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(width);
    }
};

// A page holds several sprites, and smaller copies of itself, each half as large as the one before. Sprites are aligned
// to a grid, and their edges are repeated around them, so that filters never reach a neighbour.
constexpr int pageLevels = 4;
constexpr int pageGrid = 1 << (pageLevels - 1);

constexpr int RoundUpToGrid(int length) { return (length + pageGrid - 1) / pageGrid * pageGrid; }
constexpr int LengthOnPage(int length) { return RoundUpToGrid(length) + 2 * pageGrid; }

inline std::uint32_t Premultiplied(unsigned red, unsigned green, unsigned blue, unsigned alpha) {
    const auto times = [alpha](unsigned value) { return (value * alpha + 127) / 255; };
    return alpha << 24 | times(red) << 16 | times(green) << 8 | times(blue);
}

// Copies a part of an image onto the page, and repeats its edges around it.
inline void PutOnPage(Pixels& page, int x, int y, const Pixels& image, int left, int top, int width, int height) {
    for (int row = -pageGrid; row < RoundUpToGrid(height) + pageGrid; ++row) {
        const std::uint32_t* from = image.Row(top + std::clamp(row, 0, height - 1)) + left;
        std::uint32_t* to = page.Row(y + row) + x;
        std::fill(to - pageGrid, to, from[0]);
        std::copy(from, from + width, to);
        std::fill(to + width, to + RoundUpToGrid(width) + pageGrid, from[width - 1]);
    }
}

// The width and height must be even.
inline Pixels Halved(const Pixels& full) {
    Pixels half(full.width / 2, full.height / 2);
    for (int y = 0; y < half.height; ++y) {
        const std::uint32_t* upper = full.Row(2 * y);
        const std::uint32_t* lower = full.Row(2 * y + 1);
        std::uint32_t* to = half.Row(y);
        for (int x = 0; x < half.width; ++x) {
            // Add two channels at a time. This works because a sum of four bytes fits into 16 bits.
            constexpr std::uint32_t pair = 0x00FF00FF;
            std::uint32_t even = 0x00020002, odd = 0x00020002;
            for (const std::uint32_t pixel : {upper[2 * x], upper[2 * x + 1], lower[2 * x], lower[2 * x + 1]}) {
                even += pixel & pair;
                odd += pixel >> 8 & pair;
            }
            to[x] = (even >> 2 & pair) | (odd >> 2 & pair) << 8;
        }
    }
    return half;
}

// The header of a baked page. It is followed by the pixels of all levels, largest first.
struct PageFileHeader {
    char mark[4] = {'P', 'A', 'G', '1'};
    std::int32_t width = 0;
    std::int32_t height = 0;
    std::int32_t levels = pageLevels;

    bool IsValid() const { return std::memcmp(mark, PageFileHeader{}.mark, 4) == 0 && levels == pageLevels; }
};

}  // namespace engine
