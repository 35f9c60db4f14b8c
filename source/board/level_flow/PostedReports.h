#pragma once

#include "board/interfaces/LevelAnalytics.h"
#include "engine/scene/Component.h"

namespace brisklane {

// Posts the reports of a level to both channels. Stands in the level's scene; without a profile nothing is reported.
class PostedReports : public engine::Component, public LevelAnalytics {
public:
    void Wake() override;

    void LogLevelStart(int shownLevel, const std::string& difficulty, int roundNo) override;
    void LogLevelUp() override;
    void LogLevelOver(const EventLevelOverEventArgs& over) override;
    void LogFreeItems(const GenericRewardData& reward, const std::string& source) override;
    void LogBoosterUse(BoostType kind) override;
    void LogLevelStep(const std::string& step) override;

private:
    int reportedLevel = 0;  // in the league the stage, whatever level it shows
};
BOOST_DESCRIBE_STRUCT(PostedReports, (engine::Component), ())

}  // namespace brisklane
