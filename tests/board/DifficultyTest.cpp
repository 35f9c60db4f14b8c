/*
 * Checks how skill points and refills adapt to the player: points lost while the game is away,
 * refills that help or hinder, and help that fades while pieces are made. The level tests start a
 * level from text with Play, set the remaining moves, goals or clock directly, and then ask
 * level->difficulty for its answer. The player object keeps its skill points in memory, so a test
 * can set them before a step and compare them after it.
 */
#include <gmock/gmock.h>

#include "board/goals/Goals.h"
#include "board/interfaces/PlayerState.h"
#include "board/new_pieces/DynamicDifficulty.h"
#include "engine/data/Preferences.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

const std::initializer_list<std::string_view> rows = {"BCDEF", "CDEFB", "AACDE", "BEAEF"};

struct SkilledPlayer : PlayerState {
    SkilledPlayer() { Register(); }
    std::optional<std::string> GetLevelText(int) override { return {}; }
    int SkillPoints() override { return points; }
    void SetSkillPoints(int newPoints) override { points = newPoints; }
    int points = 300;
};

class DifficultyTest : public LevelTest {
protected:
    SkilledPlayer player;
};

TEST_F(DifficultyTest, LongAbsenceLowersTheSkill) {
    struct Case {
        double hours;
        int loss;
    };
    Play(LevelText(rows,
                   "offlineSkillPtReduction_XHrs 4\nofflineSkillPtReduction_AmtPerXHrs 10\n"
                   "offlineSkillPtReduction_AmtMax 50\nofflineSkillPtReduction_PostLoss 10\n"
                   "Item Gen Cols 99\n"));
    // The loss grows with the exact time, not in whole blocks of 4 hours: 10 / 4 * 10 gives 25.
    // For 30 hours the same sum gives 75, which is capped at 50. Below 4 hours nothing is lost, so
    // 3.9 gives 0.
    for (const Case& test : {Case{10, 25}, Case{30, 50}, Case{3.9, 0}}) {
        player.points = 300;
        // Points and delta carry over from one case to the next, so both start afresh here.
        level->difficulty->SetOfflineConsecutiveLossSPDelta(0);
        level->AppFocused(false);
        Clock::MoveWallClock(std::chrono::seconds(static_cast<int>(test.hours * 3600)));
        level->AppFocused(true);
        EXPECT_EQ(player.points, 300 - test.loss) << test.hours;
        EXPECT_EQ(level->difficulty->GetOfflineConsecutiveLossSPDelta(), test.loss > 0 ? 10 : 0) << test.hours;
        EXPECT_FALSE(Preferences::Has("APLastPlayedTime"));
    }
    // A stored time that can't be a date costs no points.
    Preferences::SetText("APLastPlayedTime", "13-45-2026 1:00:00 PM");
    level->AppFocused(true);
    EXPECT_EQ(player.points, 300);
    level->difficulty->AddSkillPoints(-1000);
    EXPECT_EQ(player.points, 0);
}

TEST_F(DifficultyTest, RefillsHelpPlayersWhoAreBehind) {
    struct Case {
        int movesLeft;
        int goalLeft;
        int combo;
        GenFrom source;
    };
    using enum GenFrom;
    const Case cases[] = {
        {15, 20, 0, Specified},     {15, 10, 0, ItemGenConfig},
        {28, 4, 0, MakeHard},       {3, 20, 0, ItemGenConfig},  // no help at the end of a level
        {15, 20, 2, ItemGenConfig},                             // no help in a deep cascade
    };
    Play(LevelText(rows, "TARGETS ITEM2:20\nItem Gen Cols 99\n"));
    // The target colour needs a weight above 0, or the first case would yield MakeEasy, as it does
    // at the end of this test.
    for (auto& weights : level->LC.itemGenConfig) weights[1][0] = 20;
    for (const Case& test : cases) {
        level->Limit = test.movesLeft;
        level->goals->GetTargets()[0].left = test.goalLeft;
        level->turn.combo = test.combo;
        const RefillPlan plan = level->difficulty->UpdateDynamiDifficultyParams();
        EXPECT_EQ(plan.genFrom, test.source) << test.movesLeft << " " << test.goalLeft;
    }
    // Refills don't force a colour that the level never generates.
    for (auto& weights : level->LC.itemGenConfig) weights[1][0] = 0;
    level->Limit = 15;
    level->goals->GetTargets()[0].left = 20;
    level->turn.combo = 0;
    EXPECT_EQ(level->difficulty->UpdateDynamiDifficultyParams().genFrom, MakeEasy);
}

TEST_F(DifficultyTest, RefillsDoNotTakeBackTheAdvantageOfBoosters) {
    Play(LevelText(rows, "TARGETS ITEM2:20\nItem Gen Cols 99\n"));
    level->Limit = 28;
    // The highest number of missing pieces at which refills start to hinder the player.
    const auto goalsLeftWhenHindered = [&] {
        for (int left = 20; left > 0; --left) {
            level->goals->GetTargets()[0].left = left;
            const RefillPlan plan = level->difficulty->UpdateDynamiDifficultyParams();
            if (plan.genFrom == GenFrom::MakeHard) return left;
        }
        return 0;
    };
    const int usual = goalsLeftWhenHindered();
    // If refills never hindered the player here, the comparison below would say nothing about
    // boosters.
    ASSERT_GT(usual, 0);
    for (ItemsTypes type : {ItemsTypes::PROPELLER, ItemsTypes::EXPLOSIVE, ItemsTypes::RAINBOW})
        level->difficulty->UpdatePrelevelPowerupPLUODelta(type);
    EXPECT_LE(goalsLeftWhenHindered(), usual);
}

TEST_F(DifficultyTest, HelpDecreasesDuringARefill) {
    // The value drops by 3.95, then 11.21, then 16.72. After four pieces it stays at 0 instead of
    // turning negative.
    const float expected[] = {50, 46.05f, 34.84f, 18.12f, 0, 0};
    for (int made = 0; made < 6; ++made) EXPECT_NEAR(MakeEasyProbProcessDrop(50, made), expected[made], 0.01) << made;
}

}  // namespace
}  // namespace brisklane
