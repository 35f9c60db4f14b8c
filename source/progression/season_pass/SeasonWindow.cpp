/*
 * Works out the season around a given time: its first day and duration make the id, so all times
 * in the same season share one id, and its last day sets the end.
 */
#include "progression/season_pass/SeasonWindow.h"

#include "engine/core/Format.h"
#include "game/timers/EventDays.h"

namespace brisklane {

using namespace engine;

SeasonWindow SeasonWindow::At(LocalTime now, int duration) {
    using namespace std::chrono;
    const local_days today = floor<days>(now);
    local_days first = today, last = today;
    if (duration == 30) {
        const year_month_day date(today);
        first = local_days(date.year() / date.month() / 1);
        last = local_days(date.year() / date.month() / std::chrono::last);
    } else if (duration == 7) {
        // Sunday counts as 0 here, so a Wednesday goes back 3 days.
        first = today - days(weekday(today).c_encoding());
        last = first + days(6);
    } else if (duration != 1) {
        return {};
    }
    const year_month_day start(first);
    return {Format("qzp_{0:0000}_{1:00}_{2:00}_{3}", static_cast<int>(start.year()),
                   static_cast<unsigned>(start.month()), static_cast<unsigned>(start.day()), duration),
            EndOfDay(LocalTime(last))};
}

}  // namespace brisklane
