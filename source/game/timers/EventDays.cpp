/*
 * Works out when weekday events end, with days numbered from 0 for Sunday to match `c_encoding`.
 */
#include "game/timers/EventDays.h"

#include <array>
#include <string>

#include "engine/core/Log.h"

namespace brisklane {

using namespace engine;

using std::chrono::days;

constexpr std::array<std::string_view, 7> dayNames{"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                   "Thursday", "Friday", "Saturday"};

std::optional<int> DayNumber(std::string_view name) {
    for (int day = 0; day < 7; ++day)
        if (name == dayNames[static_cast<std::size_t>(day)] || name == std::to_string(day)) return day;
    LogWarning("An event can't run on \"{}\": this isn't a day of the week", name);
    return std::nullopt;
}

LocalTime EndOfDay(LocalTime day, int daysLater) {
    // Monday with `daysLater` 1 gives Tuesday 23:59:59.
    return std::chrono::floor<days>(day) + days(daysLater + 1) - std::chrono::seconds(1);
}

std::optional<LocalTime> EndOfDays(std::string_view first, std::string_view last, LocalTime now) {
    const std::optional<int> start = DayNumber(first), end = DayNumber(last);
    if (!start || !end) return std::nullopt;
    const int today = static_cast<int>(std::chrono::weekday(std::chrono::floor<days>(now)).c_encoding());
    // Counts days forward around the week; adding 7 keeps the result from going negative. From
    // Friday to Monday is 3 days. Sunday is 2 days in, so the event runs and ends 1 day later.
    // Wednesday is 5 days in, which is more than 3, so it isn't running.
    const auto daysFrom = [](int day, int to) { return (to - day + 7) % 7; };
    if (daysFrom(*start, today) > daysFrom(*start, *end)) return std::nullopt;
    return EndOfDay(now, daysFrom(today, *end));
}

UtcTime ToProfileTime(LocalTime moment) { return UtcTime(moment.time_since_epoch()); }
LocalTime FromProfileTime(const std::optional<UtcTime>& saved) {
    return LocalTime(saved.value_or(UtcTime()).time_since_epoch());
}

}  // namespace brisklane
