/*
 * Stores a period as a start and a number of seconds, and works out the end from both whenever
 * it's needed. The methods share no state but the two keys, which each of them opens through a
 * short-lived `Span`.
 */
#include "game/profile/FreePeriod.h"

#include "game/profile/ClockAdjustedTime.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/Saved.h"

namespace brisklane {

namespace {

struct Span {
    Span(const std::string& startKey, const std::string& durationKey)
        : start(startKey), duration(durationKey.c_str()) {}

    // A missing start counts as the clock's epoch, so a cleared period ended long ago.
    UtcTime End() const { return start.Get().value_or(UtcTime()) + std::chrono::seconds(duration.Get()); }

    ClockAdjustedTime start;
    Saved<int> duration;
};

}  // namespace

FreePeriod::FreePeriod(std::string startKey, std::string durationKey)
    : startKey(std::move(startKey)), durationKey(std::move(durationKey)) {}

UtcTime FreePeriod::End() const { return Span(startKey, durationKey).End(); }

bool FreePeriod::Update() {
    if (End() > Clock::UtcNow()) return true;
    Finish();
    return false;
}

void FreePeriod::Add(int seconds) {
    const SaveTransaction given;
    // Clears a period that is over, or the new seconds would be added to its old start.
    Update();
    Span time(startKey, durationKey);
    if (!time.start.Get()) time.start.Set(Clock::UtcNow());
    time.duration.Add(seconds);
}

void FreePeriod::Finish() {
    Span time(startKey, durationKey);
    if (time.duration == 0 && !time.start.Get()) return;
    time.start.Set({});
    time.duration = 0;
}

}  // namespace brisklane
