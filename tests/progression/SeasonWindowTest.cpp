/*
 * Checks that a time and a duration of 30, 7 or 1 give the calendar month, the week from Sunday or
 * the day around that time, with the first day in the id and the last second as the end.
 */
#include <gtest/gtest.h>

#include "progression/season_pass/SeasonWindow.h"

namespace brisklane {
namespace {

using namespace engine;
using namespace std::chrono_literals;

LocalTime At(int year, unsigned month, unsigned day, Ticks time = 12h) {
    return LocalTime(std::chrono::local_days(std::chrono::year(year) / month / day)) + time;
}

TEST(SeasonWindow, LastsAMonthAWeekOrADay) {
    struct {
        int duration;
        LocalTime now;
        const char* id;
        // Inclusive, so 24h - 1s after the midnight of the last day. Duration 0 expects a
        // value-initialized end.
        LocalTime end;
    } const cases[] = {
        {30, At(2024, 2, 29), "qzp_2024_02_01_30", At(2024, 2, 29, 24h - 1s)},
        {7, At(2024, 3, 13), "qzp_2024_03_10_7", At(2024, 3, 16, 24h - 1s)},
        {7, At(2024, 3, 10, 0h), "qzp_2024_03_10_7", At(2024, 3, 16, 24h - 1s)},
        {7, At(2025, 1, 1), "qzp_2024_12_29_7", At(2025, 1, 4, 24h - 1s)},
        {1, At(2024, 12, 31, 24h - 1s), "qzp_2024_12_31_1", At(2024, 12, 31, 24h - 1s)},
        {0, At(2024, 12, 31), "", {}},
    };
    for (const auto& [duration, now, id, end] : cases) {
        const SeasonWindow window = SeasonWindow::At(now, duration);
        EXPECT_EQ(window.id, id);
        EXPECT_EQ(window.end, end) << id;
    }
}

}  // namespace
}  // namespace brisklane
