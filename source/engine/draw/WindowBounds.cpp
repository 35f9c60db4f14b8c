/*
 * Fits window rectangles into an area and stores them as text. Sizes are scaled by one factor for
 * both sides, so the shape is kept apart from rounding down to whole units.
 */
#include "engine/draw/WindowBounds.h"

#include <algorithm>
#include <cstdio>
#include <fmt/core.h>

namespace engine {

WindowBounds WindowBounds::LargestIn(const WindowBounds& area, int width, int height) {
    // The tighter side decides. For 720 by 1280 in an area of 1000 by 800 the scale is 0.625,
    // which gives 450 by 800 with 275 units free on the left.
    const double scale = std::min(static_cast<double>(area.width) / width, static_cast<double>(area.height) / height);
    const int across = static_cast<int>(width * scale), along = static_cast<int>(height * scale);
    return {area.left + (area.width - across) / 2, area.top + (area.height - along) / 2, across, along};
}

WindowBounds WindowBounds::MovedInto(const WindowBounds& area) const {
    const double scale =
        std::min({1.0, static_cast<double>(area.width) / width, static_cast<double>(area.height) / height});
    // Shrinking comes first: std::clamp needs a lower limit that isn't above the upper one, which
    // holds only once the size fits.
    WindowBounds moved = Resized(static_cast<int>(width * scale), static_cast<int>(height * scale));
    moved.left = std::clamp(moved.left, area.left, area.left + area.width - moved.width);
    moved.top = std::clamp(moved.top, area.top, area.top + area.height - moved.height);
    return moved;
}

WindowBounds WindowBounds::Resized(int newWidth, int newHeight) const {
    return {left + (width - newWidth) / 2, top + (height - newHeight) / 2, newWidth, newHeight};
}

std::string WindowBounds::Write() const { return fmt::format("{} {} {} {}", left, top, width, height); }

std::optional<WindowBounds> WindowBounds::Read(std::string_view text) {
    constexpr int least = 100, most = 1 << 16;
    WindowBounds bounds;
    // The copy adds the terminating zero that sscanf needs and a string_view may lack.
    if (std::sscanf(std::string(text).c_str(), "%d %d %d %d", &bounds.left, &bounds.top, &bounds.width,
                    &bounds.height) != 4)
        return {};
    const bool sound = std::min(bounds.width, bounds.height) >= least &&
                       std::max(bounds.width, bounds.height) <= most && std::abs(bounds.left) <= most &&
                       std::abs(bounds.top) <= most;
    return sound ? std::optional(bounds) : std::nullopt;
}

}  // namespace engine
