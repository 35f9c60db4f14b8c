/*
 * Plays levels on a headless display, touching them as a player would, and checks that tutorials
 * lead through their steps, get out of the way and survive interruptions. StartLevel loads the
 * game scene. WaitForStep then runs frames until the current step wants a touch on a board at
 * rest, and Do sends that touch through Input. FollowTutorial repeats both until nothing more is
 * asked, and ExpectFreePlay checks that the player has control again. The player and the log are
 * shared by the whole test, so the league mode, the player's data and a published script must be
 * set before StartLevel.
 */
#include <gmock/gmock.h>

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/generation/LevelGeneration.h"
#include "board/moves/MoveInput.h"
#include "engine/core/Content.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Display.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/dialogs/OneButtonImagePopup.h"
#include "game/lives/LivesManager.h"
#include "game/popups/PopupManager.h"
#include "level_screens/leaving/MenuPauseNew.h"
#include "level_screens/tutorials/APFtueManager.h"
#include "level_screens/tutorials/APFtueStep.h"
#include "level_screens/tutorials/TutorialSubject.h"
#include "tests/board/BoardDrawing.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

// The first test replays the levels from 1 up to this one. Above it,
// EveryTutorialFindsWhatItExplains accepts no skipped step.
constexpr int lastBasicTutorialLevel = 6;

class LevelTutorialTest : public kit::PlayerTest {
protected:
    // Runs before the destructor of the base class, so the display that StartLevel opened is
    // closed while the rest of the fixture still exists.
    ~LevelTutorialTest() override { Display::Close(); }

    // Opens a portrait display each time, which also undoes the case that turns it. A failed
    // assertion leaves just this method, not the test that called it.
    void StartLevel(int number) {
        Display::Open(Screen::Headless(720, 1280));
        player.CurrentMatchThreeLevel = number;
        Scenes::Load("game");
        RunFrame();
        ASSERT_TRUE(LevelManager::Instance());
    }
    // Dereferences the instance unchecked, so call it after StartLevel.
    static APFtueManager& Tutorial() { return *APFtueManager::Instance(); }

    // Publishes a tutorial for level 7, in the levels' bundle.
    static void Publish(const std::string& steps) {
        // The steps are JSON objects separated by commas. They become the steps of a single stage.
        const std::string script = R"({"StagesData": [{"level": 7, "StepsData": [)" + steps + "]}]}";
        // The bundle answers the name "7" with the real level, and other names with the script.
        // The lambda owns a copy of the script, because it is called after this method has
        // returned.
        LoadedGameConfigurations::Instance().SetAssetBundle(
            [script](std::string_view name) { return name == "7" ? Content::Text("levels/7") : script; });
    }

    // Both conditions count: pieces may rest while the level is already won or lost, and may still
    // fall while it is being played.
    static bool IsSettled() { return Level().activity->IsSettled() && Level().gameStatus() == GameState::Playing; }

    // Waits until the tutorial asks for something or ends.
    std::vector<Vec2> WaitForStep() {
        // An empty result means that no step is pending, or that 1800 frames have passed. The
        // latter is also reported as a failure below, but the caller goes on.
        for (int frame = 0; frame < 1800 && Tutorial().IsStepPending(); ++frame) {
            const auto touch = Tutorial().GetCurrFTUEStep()->RequestedTouch();
            if (!touch.empty() && IsSettled()) return touch;
            RunFrame();
        }
        EXPECT_FALSE(Tutorial().IsStepPending()) << "the tutorial asks for nothing";
        return {};
    }
    // Taps or drags where a step asks for it. Does nothing for a skipped step.
    void Do(const std::vector<Vec2>& touch) {
        if (touch.empty()) return;
        const Camera& camera = *Camera::Main();
        // Press, move and release get frames of their own, so the game sees them one after
        // another. One point makes a tap, released where it was pressed; two points make a drag
        // from the first to the last.
        Input::Press(camera.WorldToScreen(touch.front()));
        RunFrame();
        if (touch.size() > 1) Input::Move(camera.WorldToScreen(touch.back()));
        RunFrame();
        Input::Release(camera.WorldToScreen(touch.back()));
        RunFrames(2);
    }
    // Completes the tutorial, and returns the number of its steps. Skipped steps count, because on about one board in a
    // hundred, the new power-up has moved.
    int FollowTutorial() {
        // The log also holds the skips of earlier runs in the same test, so just the new ones are
        // added. Two touches and one new skip give 3.
        const int skipped = log.Count("skips");
        int steps = 0;
        // The limit ends the loop if a tutorial keeps asking for the same thing.
        for (; steps < 10; ++steps) {
            const auto touch = WaitForStep();
            if (touch.empty()) break;
            Do(touch);
        }
        return steps + log.Count("skips") - skipped;
    }
    void ExpectFreePlay() {
        for (int frame = 0; frame < 1800 && !IsSettled(); ++frame) RunFrame();
        EXPECT_TRUE(IsSettled());
        EXPECT_TRUE(Tutorial().AllowsBooster(BoostType::Hand));
        EXPECT_TRUE(Level().btnPause->Get<Button>()->interactable);
    }
};

// The player can always continue, even if the game restarts or is killed during a step.
TEST_F(LevelTutorialTest, NoStepBlocksThePlayerWhateverHappens) {
    // An interruption. If it restarts the tutorial, all steps must follow again; otherwise the
    // number of remaining steps isn't checked.
    struct Case {
        const char* what;
        std::function<void()> happens;
        bool restartsTutorial;
    };
    // Declared before the lambdas, which refer to it and so start the level that the loop below
    // has reached.
    int number = 0;
    const auto reload = [&] {
        Scenes::Unload("game");
        RunFrames(3);
        StartLevel(number);
    };
    const Case cases[] = {
        {"the level restarts", [] { Level().RestartLevel(); }, true},
        {"the player leaves the level and enters it again", reload, true},
        {"killed",
         [&] {
             Restart(true);
             StartLevel(number);
         },
         true},
        {"turned", [] { Display::Open(Screen::Headless(1280, 720)); }, false},
        {"the pieces are shuffled", [] { Level().generation->NoMatches(); }, false},
        {"the moves run out, and the player continues",
         [&] {
             // Running out of moves must end the tutorial within half a second, and it may not
             // block the player after the level goes on.
             Level().SetGameStatus(GameState::PreFailed);
             Run(0.5);
             EXPECT_FALSE(Tutorial().IsStepPending());
             Level().SetGameStatus(GameState::Playing);
         },
         false},
    };
    for (number = 1; number <= lastBasicTutorialLevel; ++number) {
        SCOPED_TRACE(number);
        StartLevel(number);
        // The undisturbed run tells how many steps there are to interrupt. With 3 steps, the 6
        // cases make 18 further runs.
        const int steps = FollowTutorial();
        EXPECT_GE(steps, 2);
        ExpectFreePlay();
        for (const Case& one : cases)
            for (int step = 0; step < steps; ++step) {
                SCOPED_TRACE(fmt::format("{} in step {}", one.what, step));
                // Each combination starts afresh, so that no interruption affects the next one.
                Restart();
                StartLevel(number);
                // Completes the steps before the one to interrupt. If this run skipped a step, the
                // touches run out sooner and there may be nothing left to interrupt.
                for (int before = 0; before < step; ++before) Do(WaitForStep());
                if (WaitForStep().empty()) continue;  // skipped
                one.happens();
                const int left = FollowTutorial();
                if (one.restartsTutorial) EXPECT_EQ(left, steps);
                ExpectFreePlay();
            }
        Restart();
    }
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

// Tutorials name things instead of cells. If a thing disappears from its level, so does its tutorial.
TEST_F(LevelTutorialTest, EveryTutorialFindsWhatItExplains) {
    // A copy, so the loop doesn't depend on what Restart does with the manager's data.
    const APFTUEScriptData script = *LocalDataManager::Instance().GetAPFTUEScript();
    for (const APFTUEStage& stage : script.StagesData) {
        SCOPED_TRACE(stage.level);
        const int skipped = log.Count("skips");
        StartLevel(stage.level);
        // The script has one entry more than FollowTutorial counts: four entries must give 3.
        EXPECT_EQ(FollowTutorial(), std::ssize(stage.StepsData) - 1);
        if (stage.level > lastBasicTutorialLevel) {
            EXPECT_EQ(log.Count("skips"), skipped);
        }
        ExpectFreePlay();
        Restart();
    }
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

// A stage may have the same number as a level with a tutorial.
TEST_F(LevelTutorialTest, LeagueHasNoTutorials) {
    MetaIngameDataBridge::Instance().CurrentModeType = eGameMode::LEAGUE_PROGRESSION;
    player.CurrentLeagueStage = 1;
    StartLevel(1);
    // The first test requires at least two steps from level 1 outside the league, so the zero
    // comes from the mode.
    EXPECT_EQ(FollowTutorial(), 0);
    ExpectFreePlay();
}

// A match reaches a cage by including the caged piece, and a stone by being next to it. Without such a move, the step
// only explains the thing.
TEST_F(LevelTutorialTest, FindsAMoveThatReachesTheNewThing) {
    // Cells count from the top left, row by row, four to a row. The one match is made by moving
    // the A from cell 0 down to 4, next to those in 5 and 6.
    const BoardData plain = Draw({"A...", ".AA.", "...."});
    struct Case {
        SquareTypes type;
        Cell cell;
        bool holdsPiece;
        // Where the expected move starts, or nothing if no move reaches the cell.
        std::optional<Cell> from;
    };
    const Case cases[] = {
        {SquareTypes::WIREBLOCK, 5, true, 0},
        {SquareTypes::WIREBLOCK, 11, true, std::nullopt},
        {SquareTypes::SOLIDBLOCK, 8, false, 0},
        {SquareTypes::SOLIDBLOCK, 3, false, std::nullopt},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.cell);
        BoardData board = plain;
        board[one.cell].type = one.type;
        board[one.cell].blockCount = 1;
        // The stone in cell 8 lies below cell 4 and is reached by the match in 4, 5 and 6. The one
        // in cell 3 touches 2 and 7, which aren't part of it.
        if (!one.holdsPiece) board[one.cell].piece = nullptr;
        const auto move = FindMoveFor(board, {one.cell});
        EXPECT_EQ(move ? std::optional(move->from) : std::nullopt, one.from);
    }
    // Extra moves stay with their piece.
    for (const auto& [cell, reached] : {std::pair<Cell, bool>{0, true}, {4, false}, {5, true}}) {
        SCOPED_TRACE(cell);
        BoardData board = plain;
        // Keeps the colour, so the match stays possible. The piece from 0 moves into it and the
        // one in 5 belongs to it, but the one in 4 is swapped out to 0.
        board[cell].piece = MakePiece({.COLOR = plain[cell].piece->COLOR, .plusNVal = 5});
        EXPECT_EQ(FindMoveFor(board, {cell}).has_value(), reached);
    }
}

TEST_F(LevelTutorialTest, OnlyTheRequestedMoveIsAllowed) {
    StartLevel(2);
    const auto swap = WaitForStep();
    ASSERT_EQ(swap.size(), 2u);
    const std::vector<std::string> before = Show(Level().Board());
    // A swap that the step didn't ask for. After a second, the board must look as before.
    Do({Level().GetSquare(3, 4)->Position(), Level().GetSquare(4, 4)->Position()});
    Run(1);
    EXPECT_EQ(Show(Level().Board()), before);
    Do({swap[1], swap[0]});  // the other direction is fine, too
    const auto rocket = WaitForStep();
    ASSERT_EQ(rocket.size(), 1u);
    EXPECT_EQ(Level().GetItem(3, 3)->currentType, ItemsTypes::VERTICAL_STRIPPED);
}

// A downloaded script may have been written for another board.
TEST_F(LevelTutorialTest, SkipsStepsThatTheBoardDoesNotAllow) {
    // Among the entries are a cell with a negative coordinate, short and empty lists, and an
    // unlisted name. Touches and logged skips together may come to just 1 for all five.
    Publish(R"json(
        {"StepType": 4, "Data": ["Top", "strFree", "(90,2)", "(3,-1)", "tap", "0", ""], "DarkLayerOpacity": 1},
        {"StepType": 4, "Data": ["Top"], "DarkLayerOpacity": 1},
        {"StepType": 5, "Data": ["Top", "strFree", "Dynamite", "tap", "0"], "DarkLayerOpacity": 1},
        {"StepType": 3, "Data": ["Nowhere", "strFree", " (0,0) ", "tap", "soon"], "DarkLayerOpacity": 1},
        {"StepType": 77, "Data": [], "DarkLayerOpacity": 1})json");
    StartLevel(7);
    EXPECT_EQ(FollowTutorial(), 1);
    ExpectFreePlay();
}

TEST_F(LevelTutorialTest, ObjectIsHighlightedWhileTheHandPointsAtACell) {
    Publish(
        R"json({"StepType": 1, "Data": ["Top", "strFree", "(3,3)", "tap", "0", "Targets"], "DarkLayerOpacity": 1})json");
    StartLevel(7);
    EXPECT_FALSE(WaitForStep().empty());
    // The step is still waiting here, because nobody has touched anything. The Canvas on the
    // object is the sign of its highlight.
    EXPECT_TRUE(Scenes::FindObject("Targets")->Get<Canvas>());
}

TEST_F(LevelTutorialTest, ClosingTheGameAsksAboveTheTutorial) {
    player.FtueStagesCompleted = 100;
    SceneObject::Create("Lives").Add<LivesManager>();
    Publish(R"json({"StepType": 1, "Data": ["Top", "strFree", "", "", "0", "Targets"], "DarkLayerOpacity": 1})json");
    StartLevel(7);
    ASSERT_FALSE(WaitForStep().empty());
    EXPECT_TRUE(MenuPauseNew::WarnBeforeQuitting());
    Run(1);
    EXPECT_FALSE(Scenes::FindFirst<MenuPauseNew>());
    EXPECT_FALSE(MenuPauseNew::WarnBeforeQuitting()) << "the second attempt closes the game";
    // The cast gives null for no popup as well as for a different one, so the assertion covers
    // both before the pointer is used.
    const auto* question = dynamic_cast<OneButtonImagePopup*>(PopupManager::Instance()->TopPopup());
    ASSERT_TRUE(question);
    // Taps through Input instead of calling the button, so the tutorial could catch the tap if it
    // lay above the question.
    Do({question->Object().Find("Frame/Close")->WorldPosition()});
    Run(1);
    EXPECT_FALSE(PopupManager::Instance()->TopPopup());
    EXPECT_TRUE(Tutorial().IsStepPending()) << "a tap on the question doesn't end the step";
    // With the question gone, the same kind of tap reaches the step and ends it.
    Do({Vec2()});
    ExpectFreePlay();
}

}  // namespace
}  // namespace brisklane
