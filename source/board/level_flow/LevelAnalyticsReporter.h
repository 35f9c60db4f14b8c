#pragma once

#include "board/interfaces/LevelAnalytics.h"
#include "engine/scene/Component.h"

namespace brisklane {

// Sends the reports of a level to both analytics channels. Belongs to the level's scene, and reports nothing without a
// profile.
class LevelAnalyticsReporter : public engine::Component, public LevelAnalytics {
public:
    void Wake() override;

    void LogLevelStart(int shownLevel, const std::string& difficulty, int roundNo) override;
    void LogLevelUp() override;
    void LogLevelOver(const EventLevelOverEventArgs& over) override;
    void LogFreeItems(const GenericRewardData& reward, const std::string& source) override;
    void LogBoosterUse(BoostType kind) override;
    void LogLevelStep(const std::string& step) override;

private:
    int reportedLevel = 0;  // in the league, the number of the stage instead of the level
};
BOOST_DESCRIBE_STRUCT(LevelAnalyticsReporter, (engine::Component), ())

}  // namespace brisklane
