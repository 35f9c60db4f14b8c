/*
 * Fits the inside of a window into a room and converts it to and from text. Sizes are rounded down
 * after scaling, so they don't exceed the room.
 */
#include "engine/draw/WindowPlace.h"

#include <algorithm>
#include <cstdio>
#include <fmt/format.h>

namespace engine {

WindowPlace WindowPlace::LargestIn(const WindowPlace& room, int width, int height) {
    const double scale = std::min(double(room.width) / width, double(room.height) / height);
    const int across = int(width * scale), along = int(height * scale);
    return {room.left + (room.width - across) / 2, room.top + (room.height - along) / 2, across, along};
}

WindowPlace WindowPlace::MovedInto(const WindowPlace& room) const {
    // The 1.0 prevents enlarging. A place of 720 by 1280 in a room of 1000 by 1000 gets the scale
    // 0.78125 and becomes 562 by 1000.
    const double scale = std::min({1.0, double(room.width) / width, double(room.height) / height});
    const int across = int(width * scale), along = int(height * scale);
    // The upper left corner stays where it was if the smaller window fits there, otherwise it
    // moves just far enough.
    return {std::clamp(left, room.left, room.left + room.width - across),
            std::clamp(top, room.top, room.top + room.height - along), across, along};
}

std::string WindowPlace::Write() const { return fmt::format("{} {} {} {}", left, top, width, height); }

std::optional<WindowPlace> WindowPlace::Read(std::string_view text) {
    constexpr int least = 100, most = 1 << 16;
    WindowPlace place;
    if (std::sscanf(std::string(text).c_str(), "%d %d %d %d", &place.left, &place.top, &place.width, &place.height) !=
        4)
        return {};
    // Rejects sides below 100 or above 65536, and positions further than 65536 from the origin.
    const bool sound = std::min(place.width, place.height) >= least && std::max(place.width, place.height) <= most &&
                       std::abs(place.left) <= most && std::abs(place.top) <= most;
    return sound ? std::optional(place) : std::nullopt;
}

}  // namespace engine
