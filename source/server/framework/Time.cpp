/*
 * Converts between whole seconds since 1970 and texts. Now() reads an atomic shift that
 * ShiftClock() sets, so threads may call both at once; the conversions ignore it.
 */
#include "server/framework/Time.h"

#include <atomic>
#include <fmt/chrono.h>

#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"

namespace server {

using namespace std::chrono;

static std::atomic<std::int64_t> clockShift = 0;

std::int64_t Now() { return floor<seconds>(engine::Clock::UtcNow()).time_since_epoch().count() + clockShift; }
// Replaces the earlier shift: after 60 and then 30, Now() is 30 seconds ahead, not 90.
void ShiftClock(seconds by) { clockShift = by.count(); }

std::string ToIso(std::int64_t time) {
    return engine::DateTime{sys_seconds(seconds(time)), engine::DateTime::Zone::Utc}.ToText();
}

std::string ToWebDate(std::int64_t time) {
    return fmt::format("{:%a, %d %b %Y %H:%M:%S} GMT", fmt::gmtime(static_cast<std::time_t>(time)));
}

std::int64_t FromIso(std::string_view text) {
    return floor<seconds>(engine::DateTime::Read(text).at).time_since_epoch().count();
}

std::string IsoColumn(const std::string& column) {
    return "strftime('%Y-%m-%dT%H:%M:%SZ', " + column + ", 'unixepoch')";
}

}  // namespace server
