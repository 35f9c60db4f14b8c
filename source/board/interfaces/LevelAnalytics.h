#pragma once

#include <string>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/core/ServiceInterface.h"

namespace brisklane {

// Where the reports of a level go. They add where the player stands.
class LevelAnalytics : public engine::ServiceInterface<LevelAnalytics> {
public:
    virtual void LogLevelStart(int /*shownLevel*/, const std::string& /*difficulty*/, int /*roundNo*/) {}
    // The player has won and stands before the next one.
    virtual void LogLevelUp() {}
    virtual void LogLevelOver(const EventLevelOverEventArgs& /*over*/) {}
    virtual void LogFreeItems(const GenericRewardData& /*reward*/, const std::string& /*source*/) {}
    // A booster of the player's own was spent.
    virtual void LogBoosterUse(BoostType /*kind*/) {}
    // A step of the first levels: "level_3_50_complete".
    virtual void LogLevelStep(const std::string& /*step*/) {}
};

}  // namespace brisklane
