#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace server {

constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour, week = 7 * day;

constexpr std::size_t longestTime = 40;  // as a text, in bytes

// The server's time in seconds since 1970. All timestamps in the database use it.
std::int64_t Now();
// Shifts the server's clock against the game's, as if the clock of the device were wrong.
void ShiftClock(std::chrono::seconds by);

// For example "2026-03-01T12:00:00Z".
std::string ToIso(std::int64_t time);
// For HTTP headers, for example "Sun, 01 Mar 2026 12:00:00 GMT".
std::string ToWebDate(std::int64_t time);
// Accepts the formats of `DateTime::Read`. Drops fractions of a second.
std::int64_t FromIso(std::string_view text);
// Returns an SQL expression that formats a column of timestamps like `ToIso`.
std::string IsoColumn(const std::string& column);

}  // namespace server
