#include "engine/core/WrongClock.h"

#include <charconv>
#include <cstdint>
#include <system_error>

namespace engine {
namespace {

// Calculated from the current wall clock, so it moves when the player changes the clock.
UtcTime BootTime() { return Clock::UtcNow() - Clock::Uptime(); }

}  // namespace

std::string ClockMark() { return Clock::BootId() + " " + std::to_string(BootTime().time_since_epoch().count()); }

Ticks ClockChangeSince(std::string_view mark) {
    // Ignore smaller changes: the clock was right, and has only been adjusted.
    constexpr std::chrono::seconds least(30);
    const std::string start = Clock::BootId() + " ";
    if (start == " " || !mark.starts_with(start)) return Ticks(0);
    mark.remove_prefix(start.size());
    std::int64_t then = 0;
    if (std::from_chars(mark.data(), mark.data() + mark.size(), then).ec != std::errc()) return Ticks(0);
    const Ticks change = BootTime().time_since_epoch() - Ticks(then);
    return abs(change) < least ? Ticks(0) : change;
}

}  // namespace engine
