#include "services/frame/Time.h"

#include <fmt/chrono.h>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/WrongClock.h"

namespace services {

using namespace std::chrono;

std::int64_t Now() { return floor<seconds>(engine::Clock::UtcNow()).time_since_epoch().count(); }

bool NeverWas(std::int64_t happened) { return engine::NeverWas(sys_seconds(seconds(happened))); }

std::string ToIso(std::int64_t moment) {
    const sys_seconds time{seconds(moment)};
    const sys_days date = floor<days>(time);
    const year_month_day parts(date);
    const hh_mm_ss clock(time - date);
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}Z", static_cast<int>(parts.year()),
                       static_cast<unsigned>(parts.month()), static_cast<unsigned>(parts.day()), clock.hours().count(),
                       clock.minutes().count(), clock.seconds().count());
}

std::string ToWebDate(std::int64_t moment) {
    return fmt::format("{:%a, %d %b %Y %H:%M:%S} GMT", fmt::gmtime(static_cast<std::time_t>(moment)));
}

std::int64_t FromIso(std::string_view text) {
    int y = 0, hours = 0, minutes = 0, secs = 0, read = 0;
    unsigned m = 0, d = 0;
    const std::string whole(text);
    if (std::sscanf(whole.c_str(), "%4d-%2u-%2uT%2d:%2d:%2d%n", &y, &m, &d, &hours, &minutes, &secs, &read) != 6 ||
        !whole.ends_with('Z') ||
        whole.find_first_not_of(".0123456789", static_cast<std::size_t>(read)) + 1 != whole.size())
        throw engine::JsonError("a moment such as 2026-03-01T12:00:00Z is due");
    const year_month_day date{year(y), month(m), std::chrono::day(d)};
    if (!date.ok() || hours > 23 || minutes > 59 || secs > 59) throw engine::JsonError("there is no such moment");
    return sys_seconds(sys_days(date)).time_since_epoch().count() + hours * 3600 + minutes * 60 + secs;
}

std::string IsoColumn(const std::string& column) {
    return "strftime('%Y-%m-%dT%H:%M:%SZ', " + column + ", 'unixepoch')";
}

}  // namespace services
