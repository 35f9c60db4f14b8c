/*
 * Maps each booster type to a FreePeriod built from its name, and keeps no state between calls.
 */
#include "game/boosters/InfiniteBoosterManager.h"

#include <boost/describe/enum_to_string.hpp>

#include "game/profile/FreePeriod.h"

namespace brisklane {

using namespace engine;

namespace {

FreePeriod TimeOf(BoostType type) {
    // The enumerator's name is part of both names, so after renaming a BoostType, a running period
    // would no longer be found.
    const std::string name = boost::describe::enum_to_string(type, "");
    return {name + "_start_time", name + "_duration"};
}

}  // namespace

void InfiniteBoosterManager::AddBooster(BoostType boostType, int duration) { TimeOf(boostType).Add(duration); }
bool InfiniteBoosterManager::IsActive(BoostType boostType) { return TimeOf(boostType).Update(); }
UtcTime InfiniteBoosterManager::GetEndTime(BoostType boostType) { return TimeOf(boostType).End(); }

}  // namespace brisklane
