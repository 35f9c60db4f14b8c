#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "progression/power_rush/GameEventsData.h"

namespace brisklane {

// The running event as saved in the profile.
struct PowerupRushUserData {
    std::string EndTime;  // a file time
    int CurrentTier = 0;
    bool CompletedEvent = false;
    std::string EventId;
    std::string EventUniqueId;
    std::vector<TierReward> TierRewards;  // used if the document no longer contains the event or one of its tiers
};
BOOST_DESCRIBE_STRUCT(PowerupRushUserData, (),
                      (EndTime, CurrentTier, CompletedEvent, EventId, EventUniqueId, TierRewards))

}  // namespace brisklane
