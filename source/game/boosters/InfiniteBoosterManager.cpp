#include "game/boosters/InfiniteBoosterManager.h"

#include "game/profile/Saved.h"

namespace brisklane {

using namespace engine;

namespace {

struct Entry {
    explicit Entry(BoostType type) : name(boost::describe::enum_to_string(type, "")) {}

    const std::string name;
    const std::string durationKey = name + "_duration";
    const std::string startKey = name + "_start_time";
    Saved<int> duration{durationKey.c_str()};  // seconds
    Saved<PastMoment> start{startKey.c_str()};

    Moment End() const { return start.Get().value_or(Moment()) + std::chrono::seconds(duration.Get()); }
};

}  // namespace

void InfiniteBoosterManager::AddBooster(BoostType boostType, int duration) {
    Entry entry(boostType);
    if (!IsActive(boostType)) entry.start = Clock::UtcNow();
    entry.duration.Add(duration);
}

bool InfiniteBoosterManager::IsActive(BoostType boostType) {
    Entry entry(boostType);
    if (entry.duration <= 0) return false;
    if (entry.End() > Clock::UtcNow()) return true;
    entry.duration = 0;
    entry.start = std::nullopt;
    return false;
}

Moment InfiniteBoosterManager::GetEndTime(BoostType boostType) { return Entry(boostType).End(); }

}  // namespace brisklane
