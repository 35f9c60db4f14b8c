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
    brisklane::FollowClock();
    Span time(startKey, durationKey);
    if (const std::optional<Moment> start = time.start; start && NeverWas(*start)) time.start = Clock::UtcNow();

    if (!CustomDataManager::Instance()->HasKey(trueDurationKey)) return;
    const SavedTogether takenOver;
    Span before(trueStartKey, trueDurationKey);
    const std::optional<Moment> start = before.start;
    if (start && !NeverWas(*start) && before.End() > time.End()) time.Set(start, before.duration);
    CustomDataManager::Instance()->DeleteKey(trueStartKey);
    CustomDataManager::Instance()->DeleteKey(trueDurationKey);
}

void GivenTime::Finish() {
    Span time(startKey, durationKey);
    if (time.duration != 0 || time.start.Get()) time.Set({}, 0);
}

}  // namespace brisklane
