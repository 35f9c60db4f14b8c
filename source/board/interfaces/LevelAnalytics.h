#pragma once

#include <string>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/core/ServiceInterface.h"

namespace brisklane {

// Reports events in a level to analytics. Implementations add the player's progress.
class LevelAnalytics : public engine::ServiceInterface<LevelAnalytics> {
public:
    virtual void LogLevelStart(int /*shownLevel*/, const std::string& /*difficulty*/, int /*roundNo*/) {}
    // The player has won a level, and the next one is already the current level.
    virtual void LogLevelUp() {}
    virtual void LogLevelOver(const EventLevelOverEventArgs& /*over*/) {}
    virtual void LogFreeItems(const GenericRewardData& /*reward*/, const std::string& /*source*/) {}
    // The player used one of their own boosters.
    virtual void LogBoosterUse(BoostType /*kind*/) {}
    // For example "level_3_50_complete".
    virtual void LogLevelStep(const std::string& /*step*/) {}
};

}  // namespace brisklane
