// Live events run on days of the week, or by the month, on the clock of events (Utility::PstNow).
#pragma once

#include <algorithm>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace brisklane {

// 0 for "Sunday", or for "0"; none for what is no day.
std::optional<int> DayNumber(std::string_view name);

// The last second of the day.
engine::LocalMoment EndOfDay(engine::LocalMoment day, int daysLater = 0);

// The end of an event that runs from one day of the week to another, "Friday" to "Monday", also over the week's end.
// None when it doesn't run now.
std::optional<engine::LocalMoment> EndOfDays(std::string_view first, std::string_view last, engine::LocalMoment now);

// Tells of events in a document's list that never come: on their days another one runs, or they are no days.
template <class Events>
void CheckDays(const Events& events) {
    std::set<std::string> coming;
    for (int day = 0; day < 7; ++day) {
        const auto runs = [now = engine::LocalMoment(std::chrono::days(day))](const auto& event) {
            return EndOfDays(event.StartDay, event.EndDay, now).has_value();
        };
        if (const auto event = std::ranges::find_if(events, runs); event != events.end()) coming.insert(event->Id);
    }
    for (const auto& event : events)
        if (!coming.contains(event.Id)) engine::LogWarning("{} never comes", event.Id);
}

// Moments of that clock are kept as if they were universal time. One that was never kept lies in the past.
engine::Moment AsKept(engine::LocalMoment moment);
engine::LocalMoment FromKept(const std::optional<engine::Moment>& kept);

}  // namespace brisklane
