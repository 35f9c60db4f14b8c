#pragma once

#include <string>
#include <string_view>

#include "engine/core/Clock.h"

namespace engine {

// A moment as texts in ISO form have it; it goes back in the form in which it came.
struct DateTime {
    enum class Zone { None, Utc, Local };

    // The digits of a text without a zone count as universal time.
    Moment at = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
    Zone zone = Zone::None;

    bool operator==(const DateTime&) const = default;

    // "2024-03-05T12:00:00.1000000Z"; the fraction only when there is one.
    std::string ToText() const;
    // Also a year, a month or a date alone. Throws JsonError for anything else.
    static DateTime Read(std::string_view text);
};

}  // namespace engine
