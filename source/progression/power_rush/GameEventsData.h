/*
 * Describes the power rush configuration: the events, the weekdays on which each runs, and the
 * power-ups that its tiers give. The manager takes the first entry of AllEvents that fits the
 * current time, so their order matters if their days overlap.
 */
#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "game/ItemsTypes.h"
#include "game/config/OwnDocument.h"

namespace brisklane {

struct TierReward {
    std::vector<ItemsTypes> BoosetersList;  // dropped onto the board at the start of a level
};
BOOST_DESCRIBE_STRUCT(TierReward, (), (BoosetersList))

struct PowerRushSingleEvent {
    std::string Id;
    bool IsActive = false;
    std::string StartDay;  // weekdays on the Pacific clock
    std::string EndDay;
    // Entry 0 belongs to tier 1.
    std::vector<TierReward> TierRewards;  // of tiers 1 to 3
    std::vector<std::string> TierRewardsImagePath;
};
BOOST_DESCRIBE_STRUCT(PowerRushSingleEvent, (), (Id, IsActive, StartDay, EndDay, TierRewards, TierRewardsImagePath))

struct PowerRushConfig {
    // Reaching a new tier opens the popup only for players below this level.
    int TierChangeShowcaseLevel = 0;
    int UnlockLevel = 0;
    std::vector<PowerRushSingleEvent> AllEvents;
};
BOOST_DESCRIBE_STRUCT(PowerRushConfig, (), (TierChangeShowcaseLevel, UnlockLevel, AllEvents))

struct GameEventsData {
    PowerRushConfig PowerRushEventData;
};
BOOST_DESCRIBE_STRUCT(GameEventsData, (), (PowerRushEventData))

extern OwnDocument<GameEventsData> gameEventsData;

}  // namespace brisklane
