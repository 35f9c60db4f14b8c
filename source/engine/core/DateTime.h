#pragma once

#include <string>
#include <string_view>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"

namespace engine {

// A time that is stored as ISO 8601 text. ToText writes the kind of time zone that Read has found: none, "Z" or an
// offset. The offset is always that of the device.
struct DateTime {
    enum class Zone { None, Utc, Local };

    // Always in UTC. A text without a time zone counts as UTC.
    UtcTime at = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
    Zone zone = Zone::None;

    bool operator==(const DateTime&) const = default;

    // For example "2024-03-05T12:00:00.1000000Z". A fraction of 0 is left out.
    std::string ToText() const;
    // Also accepts a year, a month or a date without a time. Throws JsonError if the text is invalid.
    static DateTime Read(std::string_view text);
};

template <>
struct JsonConverter<DateTime> {
    static Value Write(const DateTime& time);
    static DateTime Read(const Value& value);
};
template <>
struct JsonConverter<UtcTime> {
    static Value Write(UtcTime time);
    static UtcTime Read(const Value& value);
};

// For logs, for example "2024-03-05 12:00:00". Don't format times with fmt, because some versions add the offset of the
// machine's time zone.
std::string ToPlainText(UtcTime time);
std::string ToPlainText(LocalTime time);

}  // namespace engine
