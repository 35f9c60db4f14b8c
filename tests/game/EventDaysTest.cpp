/*
 * Tests that EndOfDays returns the last second of an event that runs between two weekdays, or
 * nothing on a day outside it.
 */
#include <gtest/gtest.h>

#include "game/timers/EventDays.h"

namespace brisklane {
namespace {

using namespace engine;
using namespace std::chrono_literals;

LocalTime At(int year, unsigned month, unsigned day, Ticks time = 12h) {
    return LocalTime(std::chrono::local_days(std::chrono::year(year) / month / day)) + time;
}

TEST(EventDays, EventRunsFromOneWeekdayToAnother) {
    // March 12 was a Tuesday, so Monday to Wednesday ends on the 13th. Friday to Monday crosses
    // the weekend: the 9th leads to the 11th. Numbers work as days, but "sunday" in lower case
    // doesn't.
    struct {
        const char *first, *last;
        unsigned day;  // of March 2024, which began on a Friday
        std::optional<unsigned> lastDay;
    } const cases[] = {
        {"Monday", "Wednesday", 12, 13}, {"Monday", "Wednesday", 14, {}}, {"Friday", "Monday", 9, 11},
        {"Friday", "Monday", 12, {}},    {"Saturday", "Tuesday", 10, 12}, {"Sunday", "Saturday", 10, 16},
        {"Sunday", "Sunday", 10, 10},    {"sunday", "Monday", 10, {}},    {"1", "3", 12, 13},
    };
    for (const auto& [first, last, day, lastDay] : cases) {
        const auto end = EndOfDays(first, last, At(2024, 3, day));
        ASSERT_EQ(end.has_value(), lastDay.has_value()) << first << last << day;
        if (lastDay) EXPECT_EQ(*end, At(2024, 3, *lastDay, 24h - 1s)) << first << last << day;
    }
}

}  // namespace
}  // namespace brisklane
