#pragma once

#include <boost/describe/class.hpp>
#include <string>

namespace brisklane {

// The running event as saved in the profile.
struct PowerupRushUserData {
    std::string EndTime;  // a file time
    int CurrentTier = 0;
    bool CompletedEvent = false;
    std::string EventId;
    std::string EventUniqueId;
};
BOOST_DESCRIBE_STRUCT(PowerupRushUserData, (), (EndTime, CurrentTier, CompletedEvent, EventId, EventUniqueId))

}  // namespace brisklane
