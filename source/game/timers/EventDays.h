// Live events run on certain days of the week, or monthly. Their days are those of the event clock (`Utility::PstNow`).
#pragma once

#include <algorithm>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace brisklane {

// 0 for "Sunday" or "0", and so on. No value if the name isn't a day.
std::optional<int> DayNumber(std::string_view name);

// Returns the last second of the day.
engine::LocalTime EndOfDay(engine::LocalTime day, int daysLater = 0);

// Returns the end of an event that runs from one day of the week to another, such as "Friday" to "Monday". Returns no
// value if it isn't running now.
std::optional<engine::LocalTime> EndOfDays(std::string_view first, std::string_view last, engine::LocalTime now);

// Logs a warning for each event in a document that never runs as it is described.
template <class Events>
void CheckDays(const Events& events) {
    std::set<std::string> coming;
    for (int day = 0; day < 7; ++day) {
        const auto runs = [now = engine::LocalTime(std::chrono::days(day))](const auto& event) {
            return EndOfDays(event.StartDay, event.EndDay, now).has_value();
        };
        if (const auto event = std::ranges::find_if(events, runs); event != events.end()) coming.insert(event->Id);
    }
    for (const auto& event : events)
        if (!coming.contains(event.Id))
            engine::LogWarning("{} never runs: its days are invalid or taken by earlier events", event.Id);
    for (const auto& event : events) {
        auto first = *std::ranges::find_if(events, [&event](const auto& one) { return one.Id == event.Id; });
        first.StartDay = event.StartDay;
        first.EndDay = event.EndDay;
        if (engine::ToJson(first) != engine::ToJson(event))
            engine::LogWarning("{} always runs like the first event with this Id: give each its own Id", event.Id);
    }
}

// The profile stores times of the event clock as if they were UTC. A missing time becomes 1970.
engine::UtcTime ToProfileTime(engine::LocalTime moment);
engine::LocalTime FromProfileTime(const std::optional<engine::UtcTime>& saved);

}  // namespace brisklane
