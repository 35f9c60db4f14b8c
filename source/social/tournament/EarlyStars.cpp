/*
 * Saves won stars in the profile by the hour, until a start time tells which of them count. Add
 * merges stars into the current hour, and TakeFor adds up the matching hours and empties the
 * store.
 */
#include "social/tournament/EarlyStars.h"

#include <vector>

#include "engine/core/Records.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/SavedRecord.h"

namespace brisklane {

struct StarsOfHour {
    std::int64_t Hour = 0;  // since 1970
    int Stars = 0;
};
BOOST_DESCRIBE_STRUCT(StarsOfHour, (), (Hour, Stars))

namespace {

using Hours = std::vector<StarsOfHour>;

constexpr std::int64_t hoursOfContest = 24 * 7;

std::int64_t HourOf(UtcTime moment) {
    return std::chrono::floor<std::chrono::hours>(moment.time_since_epoch()).count();
}

Hours Read(const char* key, const std::string& text) { return ReadSavedRecord<Hours>(key, text).value_or(Hours()); }

}  // namespace

void EarlyStars::Add(int stars) {
    if (stars <= 0) return;
    const std::int64_t now = HourOf(Clock::UtcNow());
    Hours hours = Read(key, savedStars);
    // Drops hours more than 168 back: in hour 1000, entries from hour 832 on remain.
    std::erase_if(hours, [now](const StarsOfHour& one) { return one.Hour < now - hoursOfContest; });
    if (hours.empty() || hours.back().Hour != now) hours.push_back({now, 0});
    hours.back().Stars += stars;
    const SaveTransaction won;
    savedStars = ToJson(hours);
}

int EarlyStars::TakeFor(UtcTime start) {
    int stars = 0;
    // The start is rounded down to its hour, so for a start at 10:30, stars won at 10:05 count
    // too.
    for (const StarsOfHour& one : Read(key, savedStars))
        if (one.Hour >= HourOf(start)) stars += one.Stars;
    if (!savedStars.Get().empty()) savedStars = std::string();
    return stars;
}

}  // namespace brisklane
