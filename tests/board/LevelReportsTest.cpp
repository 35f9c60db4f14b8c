/*
 * Checks what is reported when a level is lost. A recorder takes the place of the analytics
 * service and keeps copies of the calls, while the test plays one move and then reports two
 * losses, the second in league mode.
 */
#include <gmock/gmock.h>

#include "analytics/EventLevelOver.h"
#include "board/boosters/Boosters.h"
#include "board/interfaces/LevelAnalytics.h"
#include "board/level_flow/LevelReports.h"
#include "game/MetaIngameDataBridge.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

struct RecordedReports : LevelAnalytics {
    // Registers while the fixture is being constructed, so it is in place before a level starts.
    RecordedReports() { Register(); }
    void LogLevelOver(const EventLevelOverEventArgs& over) override { overs.push_back(over); }
    void LogLevelStep(const std::string& step) override { steps.push_back(step); }
    std::vector<EventLevelOverEventArgs> overs;
    std::vector<std::string> steps;
};

class LevelReportsTest : public LevelTest {
protected:
    RecordedReports recorded;
};

TEST_F(LevelReportsTest, ReportsContainTheProgressOfEachGoal) {
    Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}, "TARGETS ITEM1:5,SOLID_BLOCK:1,SCORE:1\nItem Gen Cols 99\n"));
    // Lines up three As, which gives 3 of the 5 wanted and leaves the solid block goal at 0.
    Swap({2, 2}, {2, 3});
    Settle();
    level->boosters->nBoostUsed[BoostType::Hand] = 2;
    level->reports->NoteLoss();
    // The time in which the player thinks about a continue doesn't count.
    const int played = static_cast<int>(level->moves->levelTimeSpent);
    // Lets time pass between the loss and its report. Duration must still equal the value taken
    // before.
    Run(10);
    level->reports->LogLose();
    MetaIngameDataBridge::Instance().CurrentModeType = eGameMode::LEAGUE_PROGRESSION;
    level->reports->NoteLoss();
    level->reports->LogLose();
    ASSERT_EQ(recorded.overs.size(), 2u);
    const EventLevelOverEventArgs& over = recorded.overs[0];
    EXPECT_EQ(over.Result, "lose");
    EXPECT_EQ(over.Level, 1);
    EXPECT_EQ(over.Duration, played);
    EXPECT_EQ(over.OutOfMoveShown, 1);
    EXPECT_EQ(over.GoalsList, (ItemMap{{"item1", 5}, {"solid_block", 1}, {"score", 1}}));
    // A score goal never counts as progress, whatever the number of points.
    EXPECT_EQ(over.GoalsCompletedList, (ItemMap{{"item1", 3}, {"solid_block", 0}, {"score", 0}}));
    EXPECT_EQ(over.BoostersUsed, (std::map<BoostType, int>{{BoostType::Hand, 2}}));
    // League levels are reported with an offset: level 1 becomes 100001.
    EXPECT_EQ(recorded.overs[1].Level, 100001);
    // Reported only once, when half of the goals are done.
    EXPECT_THAT(recorded.steps, testing::ElementsAre("level_1_50_complete"));
}

}  // namespace
}  // namespace brisklane
