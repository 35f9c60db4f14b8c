/*
 * Stores a span of time as a start and a number of seconds, like a period with a fixed start, but
 * lets the start follow the device's clock. `IsRunning` does this correction before it compares
 * the end with now, while `End` works with the stored values as they are.
 */
#include "game/profile/GivenTime.h"

#include <optional>

#include "engine/core/WrongClock.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/FollowClock.h"
#include "game/profile/Saved.h"

namespace brisklane {

using namespace engine;

namespace {

struct Span {
    Span(const std::string& startKey, const std::string& durationKey)
        : start(startKey.c_str()), duration(durationKey.c_str()) {}

    Moment End() const { return start.Get().value_or(Moment()) + std::chrono::seconds(duration.Get()); }

    Saved<std::optional<Moment>> start;
    Saved<int> duration;
};

}  // namespace

GivenTime::GivenTime(std::string startKey, std::string durationKey)
    : startKey(std::move(startKey)), durationKey(std::move(durationKey)) {}

Moment GivenTime::End() const { return Span(startKey, durationKey).End(); }

bool GivenTime::IsRunning() {
    // Must run before the start is read, because it may move the stored start.
    FollowClock();
    Span time(startKey, durationKey);
    if (const std::optional<Moment> start = time.start; start && NeverWas(*start)) time.start = Clock::UtcNow();
    if (time.End() > Clock::UtcNow()) return true;
    Finish();
    return false;
}

void GivenTime::Add(int seconds) {
    const SavedTogether given;
    // Called for its effects: it corrects the start and clears what is over. If 200 of 300 seconds
    // are left, adding 60 keeps the start and leaves 260.
    IsRunning();
    Span time(startKey, durationKey);
    if (!time.start.Get()) time.start = Clock::UtcNow();
    time.duration.Add(seconds);
}

void GivenTime::Finish() {
    Span time(startKey, durationKey);
    if (time.duration == 0 && !time.start.Get()) return;
    time.start = std::nullopt;
    time.duration = 0;
}

}  // namespace brisklane
