#include "engine/core/WrongClock.h"

#include <charconv>
#include <cstdint>
#include <system_error>

namespace engine {
namespace {

// When the device was last started, as the clock of now tells it.
Moment DeviceStartedAt() { return Clock::UtcNow() - Clock::Uptime(); }

}  // namespace

std::string ClockMark() {
    return Clock::DeviceStart() + " " + std::to_string(DeviceStartedAt().time_since_epoch().count());
}

Ticks SetSince(std::string_view mark) {
    // A clock that is put right by seconds was right.
    constexpr std::chrono::seconds least(30);
    const std::string start = Clock::DeviceStart() + " ";
    if (start == " " || !mark.starts_with(start)) return Ticks(0);
    mark.remove_prefix(start.size());
    std::int64_t then = 0;
    if (std::from_chars(mark.data(), mark.data() + mark.size(), then).ec != std::errc()) return Ticks(0);
    const Ticks change = DeviceStartedAt().time_since_epoch() - Ticks(then);
    return abs(change) < least ? Ticks(0) : change;
}

}  // namespace engine
