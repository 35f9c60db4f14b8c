/*
 * Plays small levels through swaps, taps, raw presses and input events, and checks what the player
 * gets for them: the board, the moves left, sounds, work in progress and the game status. A
 * typical test calls Play, makes a move, calls Settle and compares Shown with the expected rows.
 * Tests about interruptions stop halfway with RunFrames or RunUntil and then change something,
 * such as the status or the level itself. A level from LevelText starts with a limit of 30, so 29
 * means one paid move.
 */
#include <gmock/gmock.h>

#include "board/boosters/PlacedBoosts.h"
#include "board/goals/Goals.h"
#include "board/interfaces/LevelScreens.h"
#include "engine/device/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "game/MetaIngameDataBridge.h"
#include "game/sound/SoundBase.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

using MoveInputTest = LevelTest;

TEST_F(MoveInputTest, SwapDestroysTheMatchAndTheBoardSettles) {
    Play(LevelText({"BCDEF",  //
                    "CDEFB",  //
                    "AACDE",  //
                    "BEAEF"}));
    // The A from the bottom row comes up and the third row reads AAADE. Its three A's break and
    // columns 0 to 2 fall by one row, which leaves 20 - 3 = 17 pieces.
    Swap({2, 2}, {2, 3});
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("   EF",  //
                                     "BCDFB",  //
                                     "CDEDE",  //
                                     "BECEF"));
    EXPECT_EQ(level->Limit, 29);
    EXPECT_EQ(level->turn.moveID, 1);
}

TEST_F(MoveInputTest, SwapWithoutAMatchIsRefusedAndCostsNoMove) {
    Play(LevelText({"ABC", "BCA", "CAp"}));
    Swap({0, 0}, {1, 0});
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("ABC", "BCA", "CAp"));
    EXPECT_EQ(level->Limit, 30);
}

TEST_F(MoveInputTest, PowerupFormsInTheCellOfTheDraggedPieceAndStays) {
    Play(LevelText({"ABCD",  //
                    "BADC",  //
                    "ACEA",  //
                    "ADFB"}));
    // The dragged A completes four A's in column 0, so a horizontal stripe forms in its cell,
    // (0,1), and then falls to the bottom. One B slides over from column 1 and lands on top of it.
    Swap({1, 1}, {0, 1});
    Settle();
    EXPECT_THAT(Shown(), ElementsAre("  CD", " BDC", "BCEA", "hDFB"));
    EXPECT_EQ(level->GetItem(0, 3)->COLOR, 0);
}

TEST_F(MoveInputTest, SoundsPlayEvenIfTheBoardIsNotRendered) {
    Scenes::Load("SoundBase");
    // Compares just the beginning of the line, so whatever follows the name of the sound doesn't
    // matter.
    const auto heard = [](const std::string& sound) {
        const auto& played = SoundBase::Instance()->LastPlayedAudio();
        return std::ranges::any_of(played, [&](const std::string& line) { return line.starts_with("Audio " + sound); });
    };
    std::string text = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEX"});
    text.replace(text.find("\n10 ") + 1, 2, "130");  // the first piece is caged
    Play(text);
    Swap({0, 0}, {1, 0});
    EXPECT_TRUE(heard("wire_pull"));
    EXPECT_FALSE(heard("hit_partition"));
    Swap({3, 3}, {4, 3});  // against a stone
    EXPECT_TRUE(heard("hit_partition"));
    EXPECT_EQ(level->Limit, 30);
    // Checked before the real move, so that the sound found at the end must come from its falling
    // pieces.
    EXPECT_FALSE(heard("drop"));
    Swap({2, 2}, {2, 3});
    Settle();
    EXPECT_TRUE(heard("drop"));
}

TEST_F(MoveInputTest, TapFiresAPowerupAndCostsOneMove) {
    Play(LevelText({"ABC", "BhA", "CAB"}));
    Tap({0, 0});
    EXPECT_EQ(level->Limit, 30);
    Tap({1, 1});
    Settle();
    EXPECT_EQ(level->Limit, 29);
    // The stripe has cleared the middle row and the piece above it has fallen, so the top cell is
    // empty.
    EXPECT_EQ(level->GetItem(1, 0), nullptr);
}

// The swipes go towards the edge of the board, a stone, and another edge.
TEST_F(MoveInputTest, SwipeDoesNotCountAsATap) {
    Play(LevelText({"hX", "AB"}));
    for (const Vec2 direction : {Vec2{-0.35f, 0}, Vec2{0.35f, 0}, Vec2{0, 0.35f}}) {
        const Vec2 place = level->GetSquare(0, 0)->Position();
        level->moves->Press(place);
        level->moves->MoveTo(place + direction);
        level->moves->Release(place + direction);
        Settle();
        EXPECT_EQ(level->Limit, 30);
        EXPECT_THAT(Shown(), ElementsAre("hX", "AB"));
    }
}

TEST_F(MoveInputTest, NewLevelForgetsPiecesOfThePreviousOne) {
    // Leftovers are planted before the level starts; otherwise empty maps would prove nothing.
    MetaIngameDataBridge::Instance().ColorItemsDestroyed[0] = 12;
    MetaIngameDataBridge::Instance().PowerupGenerated[ItemsTypes::PROPELLER] = 2;
    Play(LevelText({"ABC", "BhA", "CAB"}));
    EXPECT_TRUE(MetaIngameDataBridge::Instance().ColorItemsDestroyed.empty());
    EXPECT_TRUE(MetaIngameDataBridge::Instance().PowerupGenerated.empty());
}

// On a slow computer, a whole flick can happen within one frame.
TEST_F(MoveInputTest, FlickWithinOneFrameSwaps) {
    Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}));
    // The three events arrive before a frame has run, so the press, the drag and the release must
    // all be kept and handled in order.
    Input::Press(level->GetSquare(2, 2)->Position());
    Input::Move(level->GetSquare(2, 3)->Position());
    Input::Release(level->GetSquare(2, 3)->Position());
    RunFrame();
    RunFrame();
    Settle();
    EXPECT_EQ(level->Limit, 29);
}

TEST_F(MoveInputTest, PressedPowerupDoesNotFireIfTheLevelEnds) {
    Play(LevelText({"ABC", "BhA", "CAB"}));
    const Vec2 place = level->GetSquare(1, 1)->Position();
    level->moves->Press(place);
    // The status changes between press and release, so the release has to look at it again before
    // firing.
    level->SetGameStatus(GameState::PreFailed);
    level->moves->Release(place);
    Run(1);
    EXPECT_EQ(level->Limit, 30);
    EXPECT_NE(level->GetItem(1, 1), nullptr);
}

TEST_F(LevelTest, OnlyTimedLevelsPauseWhenTheWindowLosesFocus) {
    struct Screens : LevelScreens {
        Screens() { Register(); }
        void ShowPauseMenu() override { ++pauses; }
        int pauses = 0;
    } screens;
    std::string text = LevelText({"ABC", "BCA", "CAp"});
    Play(text);
    World::SendFocused(false);
    EXPECT_EQ(screens.pauses, 0);
    // The first level must be gone before the second is played, hence the extra frame after
    // Destroy.
    level->Object().Destroy();
    RunFrame();
    text.replace(text.find("LIMIT 0"), 7, "LIMIT 1");
    Play(text);
    World::SendFocused(false);
    // Getting the focus back must not open the menu a second time, so the count stays at one.
    World::SendFocused(true);
    EXPECT_EQ(screens.pauses, 1);
}

TEST_F(MoveInputTest, NewPiecesRefillTheBoard) {
    // The empty second argument replaces the default settings, under which the same swap leaves 17
    // pieces. Here refills bring the board back to 5 * 4 = 20.
    Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}, ""));
    Swap({2, 2}, {2, 3});
    Settle();
    EXPECT_EQ(level->GetItems().size(), 20u);
}

// The player gives up while pieces are breaking and falling. This must not affect the next board.
TEST_F(MoveInputTest, RestartDuringAMoveLeavesNoWorkBehind) {
    const std::string text = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}, "");
    Play(text);
    // The different delays interrupt the same move at different stages. The text gives each
    // starting piece, so the restarted board can be compared exactly.
    for (int frames : {15, 25, 45, 60}) {
        Swap({2, 2}, {2, 3});
        RunFrames(frames);
        level->RestartLevel();
        RunUntil([this] { return level->gameStatus() == GameState::Playing && level->activity->IsSettled(); });
        EXPECT_THAT(Shown(), ElementsAre("BCDEF", "CDEFB", "AACDE", "BEAEF"));
    }
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(MoveInputTest, PlayerCanGoOnAfterAnErrorInTheCascade) {
    Play(LevelText({"BCDEF", "CDDFB", "AACDD", "BEAEF"}));
    Swap({2, 2}, {2, 3});
    // After the A's break, the D's of the second row drop beside the two D's of the third and make
    // a line of four. This D belongs to it but has lost its square, so handling that match runs
    // into an error. The board must still come to rest.
    level->GetItem(4, 2)->square = nullptr;  // matches after the fall
    Settle();
    EXPECT_TRUE(log.Has("the cascade: "));
    EXPECT_FALSE(level->activity->Has(Work::Fall));
}

TEST_F(MoveInputTest, BoardActivityDescribesItsWork) {
    Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}));
    Swap({2, 2}, {2, 3});
    EXPECT_THAT(level->activity->DescribeWork(), ElementsAre("two pieces are being swapped"));
    RunUntil([this] { return level->activity->Has(Work::Destruction); });
    EXPECT_THAT(level->activity->DescribeWork(), testing::Contains("a piece breaks"));
    Settle();
    EXPECT_THAT(level->activity->DescribeWork(), testing::IsEmpty());
}

// The finger rests on a piece while something else starts a fall.
TEST_F(MoveInputTest, DragEndsWhenTheBoardStartsToMove) {
    Play(LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"}));
    level->moves->Press(level->GetSquare(2, 2)->Position());
    // There is nothing to match yet, but this sets the board to work and thereby ends the drag.
    // Otherwise the move to (2,3) would line up three A's and cost a move.
    level->cascade->FindMatches();
    level->moves->MoveTo(level->GetSquare(2, 3)->Position());
    Settle();
    EXPECT_EQ(level->Limit, 30);
    EXPECT_THAT(Shown(), ElementsAre("BCDEF", "CDEFB", "AACDE", "BEAEF"));
}

// The board is visible before the player can move.
TEST_F(MoveInputTest, LastEarlySwapIsCarriedOutWhenThePlayerCanMove) {
    const auto begin = [this] {
        LevelManager::GivenText = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"});
        level = &SceneObject::Create("LevelManager").Add<LevelManager>();
        RunUntil([this] { return level->gameStatus() == GameState::WaitForPopup; });
        RunFrames(20);
        // This swap is replaced by the next one, as a single early swap is remembered. The next
        // one makes a match, which gives 29 moves and 17 pieces later.
        Swap({0, 0}, {1, 0});
        Swap({2, 2}, {2, 3});
    };
    begin();
    EXPECT_THAT(Shown(), ElementsAre("BCDEF", "CDEFB", "AACDE", "BEAEF"));
    RunUntil([this] { return level->moves->IsUnlocked(); });
    Settle();
    EXPECT_EQ(level->Limit, 29);
    EXPECT_EQ(level->GetItems().size(), 17u);

    level->Object().Destroy();
    begin();
    // The cell the remembered swap was aimed at now holds a bomb. The swap is dropped, since
    // carrying it out would set off the bomb.
    level->placedBoosts->TurnInto(*level->GetItem(2, 3), ItemsTypes::EXPLOSIVE, true);
    RunUntil([this] { return level->moves->IsUnlocked(); });
    Settle();
    EXPECT_EQ(level->Limit, 30);  // the player didn't mean to fire it
}

// Something arrives at its goal while the last move is still in progress.
TEST_F(MoveInputTest, LevelIsNotLostBeforeTheLastMoveEnds) {
    // With a limit of one, the swap of the two power-ups is also the last move. The limit reaches
    // 0 while their effect is still running, and the score it brings must count before the level
    // is decided.
    Play(LevelText({"AhC", "BpA", "CAB"}, "TARGETS SCORE:150\nLIMIT 0/1\nItem Gen Cols 99\n"));
    Swap({1, 0}, {1, 1});
    Run(0.3);
    EXPECT_EQ(level->Limit, 0);
    level->goals->CollectCollectable({.targetIndx = 0, .bUseNoEffect = true});
    EXPECT_EQ(level->gameStatus(), GameState::Playing);
    RunUntil([this] { return level->gameStatus() != GameState::Playing; });
    EXPECT_EQ(level->gameStatus(), GameState::PreWinAnimations);
}

TEST_F(LevelTest, DraggedSpecialPieceIsHitByItsOwnMatch) {
    Play(LevelText({"BAC", "AsA", "CDB"}));
    // The A moves down and completes the middle row, while the special piece ends up right above
    // it. Three A's and the special piece go, so 9 - 4 = 5 are left.
    Swap({1, 1}, {1, 0});
    Settle();
    EXPECT_EQ(Shown()[2], "CDB");
    EXPECT_EQ(level->GetItems().size(), 5);
    EXPECT_FALSE(log.Has("MissingReference"));
}

}  // namespace
}  // namespace brisklane
