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

LocalMoment EndOfDay(LocalMoment day, int daysLater) {
    return std::chrono::floor<days>(day) + days(daysLater + 1) - std::chrono::seconds(1);
}

std::optional<LocalMoment> EndOfDays(std::string_view first, std::string_view last, LocalMoment now) {
    const std::optional<int> start = DayNumber(first), end = DayNumber(last);
    if (!start || !end) return std::nullopt;
    const int today = static_cast<int>(std::chrono::weekday(std::chrono::floor<days>(now)).c_encoding());
    const auto daysFrom = [](int day, int to) { return (to - day + 7) % 7; };
    if (daysFrom(*start, today) > daysFrom(*start, *end)) return std::nullopt;
    return EndOfDay(now, daysFrom(today, *end));
}

Moment AsKept(LocalMoment moment) { return Moment(moment.time_since_epoch()); }
LocalMoment FromKept(const std::optional<Moment>& kept) {
    return LocalMoment(kept.value_or(Moment()).time_since_epoch());
}

}  // namespace brisklane
