#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace server {

constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour, week = 7 * day;

// Seconds since 1970 on the clock that the game knows; all moments in the database are.
std::int64_t Now();
// Moves this clock away from the one that the game knows, as if the device's were wrong and this one right.
void StandApart(std::chrono::seconds by);
// Whatever was begun, asked for or joined later than now was written by a clock that was wrong.
bool NeverWas(std::int64_t happened);

// "2026-03-01T12:00:00Z".
std::string ToIso(std::int64_t moment);
// "Sun, 01 Mar 2026 12:00:00 GMT", as in the head of an answer.
std::string ToWebDate(std::int64_t moment);
// Reads what DateTime does; a fraction of a second is dropped.
std::int64_t FromIso(std::string_view text);
// The same form of a column with a moment, in a query.
std::string IsoColumn(const std::string& column);

}  // namespace server
