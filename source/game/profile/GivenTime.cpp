#include "game/profile/GivenTime.h"

#include <algorithm>
#include <optional>

#include "game/profile/CustomDataManager.h"
#include "game/profile/Saved.h"

namespace brisklane {

using namespace engine;

namespace {

struct Span {
    Span(const std::string& startKey, const std::string& durationKey)
        : start(startKey.c_str()), duration(durationKey.c_str()) {}

    Moment Start() const { return start.Get().value_or(Moment()); }
    Moment End() const { return Start() + std::chrono::seconds(duration.Get()); }
    bool Holds(Moment now) const { return duration > 0 && Start() <= now && now < End(); }
    void Set(std::optional<Moment> from, int seconds) {
        start = from;
        duration = seconds;
    }

    Saved<std::optional<Moment>> start;
    Saved<int> duration;
};

}  // namespace

GivenTime::GivenTime(std::string startKey, std::string durationKey)
    : startKey(std::move(startKey)),
      durationKey(std::move(durationKey)),
      trueStartKey(this->startKey + "Before"),
      trueDurationKey(this->durationKey + "Before") {}

Moment GivenTime::End() const { return Span(startKey, durationKey).End(); }

bool GivenTime::IsRunning() {
    FollowClock();
    if (End() > Clock::UtcNow()) return true;
    Finish();
    return false;
}

void GivenTime::Add(int seconds) {
    const SavedTogether given;
    IsRunning();
    Span time(startKey, durationKey);
    if (!time.start.Get()) time.start = Clock::UtcNow();
    time.duration.Add(seconds);
}

void GivenTime::FollowClock() {
    Span time(startKey, durationKey), before(trueStartKey, trueDurationKey);
    const Moment now = Clock::UtcNow();
    const bool isAhead = time.duration > 0 && time.Start() > now;
    if (before.Holds(now)) {
        const SavedTogether back;
        // What lies ahead was given meanwhile; all else is the same time, counted by the wrong clock.
        if (isAhead)
            time.duration.Add(before.duration);
        else
            time.duration = std::max(time.duration.Get(), before.duration.Get());
        time.start = before.start;
        before.Set({}, 0);
    } else if (isAhead) {
        const SavedTogether moved;
        before.Set(time.start, time.duration);
        time.start = now;
    }
}

void GivenTime::Finish() {
    Span time(startKey, durationKey), before(trueStartKey, trueDurationKey);
    if (time.duration == 0 && !time.start.Get()) return;
    // One that was moved back keeps its first start, which the clock has passed by now.
    const bool wasMoved = before.duration > 0 && time.Start() < before.Start() && before.Start() <= Clock::UtcNow();
    if (time.duration > 0 && !wasMoved) before.Set(time.start, time.duration);
    time.Set({}, 0);
}

}  // namespace brisklane
