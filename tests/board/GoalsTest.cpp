/*
 * Plays small boards through the test level and checks how collected pieces count for goals, how a
 * level ends, and how leftover moves turn into points. Play reads a level text and sets up the
 * level that the helpers look at, so it has to come before Match, Left and Is. Match makes the one
 * prepared swap, and RunUntil or Settle then advances the game to the moment under test. The bonus
 * tests reach the PreWinAnimations state either by a real match or by setting that state directly.
 */
#include <boost/describe/enum_to_string.hpp>
#include <gmock/gmock.h>

#include "board/Areas.h"
#include "board/PowerupKinds.h"
#include "board/goals/BonusPhase.h"
#include "board/goals/GoalKinds.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/interfaces/PlayerState.h"
#include "board/level_flow/Continues.h"
#include "engine/data/Preferences.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/texts/LanguageManager.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

// Moving up the A in the last row creates a match of three.
const std::initializer_list<std::string_view> oneMove = {"BCDEF", "CDEFB", "AACDE", "BEAEF"};

class GoalsTest : public LevelTest {
protected:
    // The second number of LIMIT is the number of moves, so a test that passes 1 makes its first
    // match the last one. Column 99 lies outside this board of five columns.
    std::string Text(std::string_view targets, int moves = 30) {
        return LevelText(oneMove, fmt::format("TARGETS {}\nLIMIT 0/{}\nItem Gen Cols 99\n", targets, moves));
    }
    void Match() { Swap({2, 2}, {2, 3}); }
    int Left(int goal) { return level->goals->GetTargets()[goal].left; }
    bool Is(GameState state) { return level->gameStatus() == state; }
};

TEST_F(GoalsTest, EachKindOfPieceCountsForItsGoal) {
    using enum TargetType;
    struct Case {
        TargetType goal;
        ItemsTypes type;
        int color;
        bool counts;
    };
    // Colour alone does not decide: a plain piece of colour 0 counts for ITEM1, but a striped one
    // of the same colour does not. For ingredients the colour picks the goal, so 1002 counts for
    // INGREDIENT2 and not for INGREDIENT1.
    const Case cases[] = {
        {ITEM1, ItemsTypes::NONE, 0, true},
        {ITEM6, ItemsTypes::NONE, 5, true},
        {ITEM2, ItemsTypes::NONE, 0, false},
        {ITEM1, ItemsTypes::VERTICAL_STRIPPED, 0, false},
        {SCORE, ItemsTypes::NONE, -1, false},
        {SCORE, ItemsTypes::DIRECT_COLLECT, 0, false},
        {INGREDIENT2, ItemsTypes::INGREDIENT, 1002, true},
        {INGREDIENT1, ItemsTypes::INGREDIENT, 1002, false},
        {PWR_VERTICAL_STRIPPED, ItemsTypes::HORIZONTAL_STRIPPED, 0, false},
        {PWR_VERT_HORI_STRIPPED, ItemsTypes::HORIZONTAL_STRIPPED, 0, true},
        {PWR_TNT, ItemsTypes::TNT, 3, true},
    };
    for (const Case& test : cases)
        EXPECT_EQ(CountsFor(test.goal, test.type, test.color), test.counts)
            << static_cast<int>(test.goal) << " " << static_cast<int>(test.type) << " " << test.color;
    // The goal is looked up by text, as PWR_ plus the enum name of the power-up. A new entry in
    // powerupKinds therefore needs a goal with the matching name.
    for (const PowerupKind& powerup : powerupKinds) {
        const std::string name = boost::describe::enum_to_string(powerup.type, "");
        EXPECT_TRUE(CountsFor(GetTargetTypeFromStr("PWR_" + name), powerup.type, 0)) << name;
    }
}

TEST_F(GoalsTest, SingleGoalHasItsOwnDescription) {
    LanguageManager::Instance().LoadBuiltInTexts();
    Play(Text("ITEM2:5"));
    constexpr std::pair<const char*, const char*> cases[] = {
        {"SCORE:500", "Reach 500 points"},  {"ITEM2:5", "Collect them all"}, {"PWR_TNT:1", "Fire power-ups"},
        {"SOLID_BLOCK:2", "Clear the way"}, {"DC_01:2", "Collect them all"}, {"ITEM2:5,ITEM1:2", "Multiple Targets"}};
    for (const auto& [targets, told] : cases) {
        // One level reads all the texts in turn, so the description must follow the latest goals
        // and keep nothing from the ones before.
        ASSERT_TRUE(level->ProcessGameDataFromString(Text(targets)));
        EXPECT_EQ(level->goals->GetTargetsDescription(), told);
    }
}

TEST_F(GoalsTest, PiecesCountAtOnceButShowWhenTheyLand) {
    Play(Text("ITEM2:5,ITEM1:2"));
    Match();
    // Three pieces fly, but the second goal needs just two. Its left stops at 0 instead of going
    // to -1, while Shown() stays at 2 until the pieces land.
    RunUntil([this] { return level->activity->Count(Work::Flight) == 3; });
    EXPECT_EQ(Left(1), 0);
    EXPECT_EQ(level->goals->GetTargets()[1].Shown(), 2);
    Settle();
    EXPECT_EQ(level->goals->GetTargets()[1].Shown(), 0);
    EXPECT_EQ(Left(0), 5);
    EXPECT_TRUE(Is(GameState::Playing));
}

TEST_F(GoalsTest, LatePointsDoNotCountForThePraiseOfTheNextMove) {
    Play(Text("ITEM1:30"));
    Match();
    RunUntil([this] { return level->activity->CanPlayerMove(); });
    // The player may already move while pieces are still in the air. Without this check, all
    // points could have been paid before that moment and the test would prove nothing.
    ASSERT_GT(level->activity->Count(Work::Flight), 0);
    Settle();
    EXPECT_EQ(level->score->points, 3 * (scoreForItem + scoreForTarget));
    EXPECT_EQ(level->score->singleMoveScore, 0);
}

TEST_F(GoalsTest, LastMoveCanWinTheLevel) {
    struct Case {
        const char* targets;
        GameState end;
    };
    // The single move collects three pieces. That reaches a goal of 3, while a goal of 4 still
    // lacks one and ends in PreFailed.
    for (const Case& test : {Case{"ITEM1:3", GameState::Win}, Case{"ITEM1:4", GameState::PreFailed}}) {
        if (level) level->Object().Destroy();
        Play(Text(test.targets, 1));
        Match();
        RunUntil([&] { return Is(GameState::Win) || Is(GameState::PreFailed); });
        EXPECT_TRUE(Is(test.end)) << test.targets;
    }
}

TEST_F(GoalsTest, ContinuingWithAllGoalsReachedWinsTheLevel) {
    Play(Text("ITEM1:4", 1));
    Match();
    RunUntil([&] { return Is(GameState::PreFailed); });
    // The match left one of four pieces missing. Clearing it by hand gives a failed level with no
    // open goal, which must go on to Win and not wait for another move.
    level->goals->GetTargets()[0].left = 0;
    level->continues->Continue({.ExtraMoves = 5});
    RunUntil([&] { return Is(GameState::Win); });
}

TEST_F(GoalsTest, PropellersCountForAQuestAboutPowerups) {
    struct Quest : WeeklyQuest {
        Quest() { Register(); }
        std::optional<LevelQuest> Current() override { return LevelQuest{.PowerType = ItemsTypes::TNT}; }
    } quest;
    struct HardLevel : PlayerState {
        HardLevel() { Register(); }
        int DifficultyMultiplier() override { return 2; }
        void UpdateOnPowerupGenerated(ItemsTypes type, int count) override { counted[type] += count; }
        std::map<ItemsTypes, int> counted;
    } player;
    Play(LevelText({"BACAE", "CAABD", "DBECF", "ECFDB"}));
    // The top row becomes BAACE above CAABD, so four A pieces form a square in columns 1 and 2 and
    // make one propeller. It is reported as 2 because of the difficulty multiplier, although the
    // quest names TNT.
    Swap({2, 0}, {3, 0});
    Settle();
    EXPECT_EQ(player.counted, (std::map<ItemsTypes, int>{{ItemsTypes::PROPELLER, 2}}));
}

using BonusPhaseTest = GoalsTest;

// One of four moves makes the match, so three are left to pay out. MovesLeft keeps that 3 while
// Limit runs down to 0. The results are stored under the number in OpenLevel, written as 2 in one
// key and as 002 in the other.
TEST_F(BonusPhaseTest, LeftoverMovesBecomePowerupsThatFireAndPay) {
    Preferences::SetInt("OpenLevel", 2);
    Play(Text("ITEM1:3", 4));
    Match();
    RunUntil([this] { return Is(GameState::PreWinAnimations); });
    const int before = level->score->points;
    RunUntil([this] { return Is(GameState::Win); });
    EXPECT_EQ(level->MovesLeft, 3);
    EXPECT_EQ(level->Limit, 0);
    EXPECT_GE(level->bonus->bonusCount, 3);
    EXPECT_EQ(level->score->points, before + 3 * (scoreForLeftoverLimit + scoreForStripped));
    EXPECT_EQ(Preferences::GetInt("Score2"), level->score->points);
    EXPECT_EQ(Preferences::GetInt("Level.002.StarsCount"), level->score->stars);
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(BonusPhaseTest, PowerupFormedInTheBonusPhaseFiresInTheNextRound) {
    // When the striped piece h clears its row, the two rows above fall and four A pieces meet in
    // column 0. They form the new power-up that the next round has to fire.
    Play(LevelText({"ABC", "ACB", "hDE", "ABC", "ACB"}));
    level->SetGameStatus(GameState::PreWinAnimations);
    const auto powerups = [this] { return GetAllExtaItems(level->Board()).size(); };
    RunUntil([&] { return powerups() == 0; });
    RunUntil([&] { return powerups() == 1 && level->activity->CanPlayerMove(); });
    RunFrames(5);
    EXPECT_EQ(powerups(), 0u);
    // The power-up that was on the board when the last goal was reached also pays.
    RunUntil([this] { return Is(GameState::Win); });
    EXPECT_EQ(level->score->points, scoreForStripped);
}

TEST_F(BonusPhaseTest, PinwheelsCanFireBeforeOtherPowerups) {
    for (const bool allAtOnce : {true, false}) {
        if (level) level->Object().Destroy();
        Play(LevelText({"hDB", "BrE", "CBr", "DEC"}));
        // Set before the status changes, because that change starts the phase. With the flag off,
        // the striped piece must still be on the board when the last pinwheel is gone.
        level->bPreWinAnimDetonateAllAtOnce = allAtOnce;
        level->SetGameStatus(GameState::PreWinAnimations);
        const auto count = [this](ItemsTypes type) {
            return std::ranges::count(level->GetItems(), type, &Item::currentType);
        };
        RunUntil([&] { return count(ItemsTypes::RAINBOW) == 0; });
        EXPECT_EQ(count(ItemsTypes::HORIZONTAL_STRIPPED), allAtOnce ? 0 : 1);
    }
}

TEST_F(BonusPhaseTest, SkippingPaysTheRestAndWinsOnlyOnce) {
    Preferences::SetInt("OpenLevel", 2);
    int wins = 0;
    LevelManager::OnWin.Add([&wins] { ++wins; });
    Play(Text("ITEM1:3", 4));
    Match();
    RunUntil([this] { return Is(GameState::PreWinAnimations); });
    level->bonus->SkipPreWin();  // too early
    EXPECT_TRUE(Is(GameState::PreWinAnimations));
    RunUntil([this] { return level->bonus->CanSkip(); });
    const int before = level->score->points;
    // Skipping must pay as much as watching, and both the win and the points must be there as soon
    // as the call returns.
    level->bonus->SkipPreWin();
    EXPECT_TRUE(Is(GameState::Win));
    EXPECT_EQ(level->score->points, before + 3 * (scoreForLeftoverLimit + scoreForStripped));
    EXPECT_EQ(level->bonus->bonusCount, 3);
    // Anything still running from the skipped phase gets time to finish, so a second win or
    // payment would show up in the counts below.
    Run(10);
    EXPECT_EQ(wins, 1);
    EXPECT_EQ(level->bonus->bonusCount, 3);
}

}  // namespace
}  // namespace brisklane
