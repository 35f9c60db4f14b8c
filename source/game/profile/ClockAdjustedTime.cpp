/*
 * Stores a time together with the total clock change at the moment of writing, under the same key
 * plus `ClockSet`. `Get` adds whatever the total has gained since then, so the time moves with the
 * clock.
 */
#include "game/profile/ClockAdjustedTime.h"

#include <algorithm>

#include "engine/core/WrongClock.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/Saved.h"

namespace brisklane {

namespace {

// The total change of the clock, up to now or up to the time when the value was written.
Saved<std::int64_t> SavedClockChange(const char* key) {
    constexpr std::int64_t most = Ticks(std::chrono::years(1000)).count();
    return Saved<std::int64_t>(key, 0, {-most, most});
}

// Adds the change since the saved mark to the total, then moves the mark, so that no change counts
// twice.
std::int64_t TotalClockChange() {
    constexpr const char* markKey = "ClockMark";
    Saved<std::int64_t> total = SavedClockChange("ClockSet");
    CustomDataManager& profile = *CustomDataManager::Instance();
    const std::string known = profile.GetString(markKey, ""), now = ClockMark();
    const Ticks change = ClockChangeSince(known);
    const bool isSameStart = known.substr(0, known.find(' ')) == now.substr(0, now.find(' '));
    if (change != Ticks(0) || !isSameStart) profile.AddString(markKey, now);
    if (change != Ticks(0)) total.Add(change.count());
    return total;
}

}  // namespace

std::optional<UtcTime> ClockAdjustedTime::Get(std::chrono::seconds ahead) const {
    const std::int64_t set = TotalClockChange();
    const std::optional<UtcTime> written = Saved<std::optional<UtcTime>>(key.c_str());
    if (!written) return {};
    // If the total has grown by one hour since the write, a stored 12:00 becomes 13:00, unless the
    // limit is earlier.
    const Ticks change(set - SavedClockChange((key + "ClockSet").c_str()));
    const UtcTime moment = std::min(*written + change, Clock::UtcNow() + ahead);
    // `Set` also stores the current total. Otherwise the next call would add the same change
    // again.
    if (moment != *written) Set(moment);
    return moment;
}

void ClockAdjustedTime::Set(const std::optional<UtcTime>& moment) const {
    // Holds back saving until the time and its total are both set, because they only make sense
    // together.
    const SaveTransaction both;
    Saved<std::optional<UtcTime>>(key.c_str()) = moment;
    const std::string clockKey = key + "ClockSet";
    Saved<std::int64_t> then = SavedClockChange(clockKey.c_str());
    if (const std::int64_t set = TotalClockChange(); set != then) then = set;
}

}  // namespace brisklane
