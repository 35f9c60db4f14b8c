#include <gmock/gmock.h>

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/generation/LevelGeneration.h"
#include "board/moves/MoveCycle.h"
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
#include "level_screens/tutorials/APFtueManager.h"
#include "level_screens/tutorials/APFtueStep.h"
#include "level_screens/tutorials/LessonSubject.h"
#include "tests/board/BoardDrawing.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

constexpr int lastLessonLevel = 6;

class LevelTutorialTest : public kit::PlayerTest {
protected:
    ~LevelTutorialTest() override { Display::Close(); }

    void StartLevel(int number) {
        Display::Open(Screen::Headless(720, 1280));
        player.CurrentMatchThreeLevel = number;
        Scenes::Load("game");
        RunFrame();
        ASSERT_TRUE(LevelManager::Instance());
    }
    static LevelManager& Level() { return *LevelManager::Instance(); }
    static APFtueManager& Lesson() { return *APFtueManager::Instance(); }

    // A lesson for level 7 that comes with the levels' bundle.
    static void Publish(const std::string& steps) {
        const std::string script = R"({"StagesData": [{"level": 7, "StepsData": [)" + steps + "]}]}";
        LoadedGameConfigurations::Instance().SetAssetBundle(
            [script](std::string_view name) { return name == "7" ? Content::Text("levels/7") : script; });
    }

    static bool IsAtRest() { return Level().activity->IsAtRest() && Level().gameStatus() == GameState::Playing; }

    // Waits until the lesson asks for something, or is over.
    std::vector<Vec2> WaitForStep() {
        for (int frame = 0; frame < 1800 && Lesson().IsStepPending(); ++frame) {
            const auto touch = Lesson().GetCurrFTUEStep()->AskedTouch();
            if (!touch.empty() && IsAtRest()) return touch;
            RunFrame();
        }
        EXPECT_FALSE(Lesson().IsStepPending()) << "the lesson asks for nothing";
        return {};
    }
    // Does what a step asks, as a finger would; nothing for a step that was left out.
    void Do(const std::vector<Vec2>& touch) {
        if (touch.empty()) return;
        const Camera& camera = *Camera::Main();
        Input::Press(camera.WorldToScreen(touch.front()));
        RunFrame();
        if (touch.size() > 1) Input::Move(camera.WorldToScreen(touch.back()));
        RunFrame();
        Input::Release(camera.WorldToScreen(touch.back()));
        RunFrames(2);
    }
    // Goes through the lesson. Answers how many steps it had, with those that it left out: one board in some hundred
    // moves the new power-up.
    int FollowLesson() {
        const int skipped = log.Count("skips");
        int steps = 0;
        for (; steps < 10; ++steps) {
            const auto touch = WaitForStep();
            if (touch.empty()) break;
            Do(touch);
        }
        return steps + log.Count("skips") - skipped;
    }
    void ExpectFreePlay() {
        for (int frame = 0; frame < 1800 && !IsAtRest(); ++frame) RunFrame();
        EXPECT_TRUE(IsAtRest());
        EXPECT_TRUE(Lesson().AllowsBooster(BoostType::Hand));
        EXPECT_TRUE(Level().btnPause->Get<Button>()->interactable);
    }
};

// Restarts, kills and the like in the middle of every step: the player can always go on.
TEST_F(LevelTutorialTest, NoStepHoldsAPlayerUpWhateverHappens) {
    struct Case {
        const char* what;
        std::function<void()> happens;
        bool beginsAnew;
    };
    int number = 0;
    const auto reload = [&] {
        Scenes::Unload("game");
        RunFrames(3);
        StartLevel(number);
    };
    const Case cases[] = {
        {"the level begins anew", [] { Level().RestartLevel(); }, true},
        {"left and entered again", reload, true},
        {"killed",
         [&] {
             Restart(true);
             StartLevel(number);
         },
         true},
        {"turned", [] { Display::Open(Screen::Headless(1280, 720)); }, false},
        {"the board is mixed anew", [] { Level().generation->NoMatches(); }, false},
        {"out of moves and saved",
         [&] {
             Level().SetGameStatus(GameState::PreFailed);
             Run(0.5);
             EXPECT_FALSE(Lesson().IsStepPending());
             Level().SetGameStatus(GameState::Playing);
         },
         false},
    };
    for (number = 1; number <= lastLessonLevel; ++number) {
        SCOPED_TRACE(number);
        StartLevel(number);
        const int steps = FollowLesson();
        EXPECT_GE(steps, 2);
        ExpectFreePlay();
        for (const Case& one : cases)
            for (int step = 0; step < steps; ++step) {
                SCOPED_TRACE(fmt::format("{} in step {}", one.what, step));
                Restart();
                StartLevel(number);
                for (int before = 0; before < step; ++before) Do(WaitForStep());
                if (WaitForStep().empty()) continue;  // left out
                one.happens();
                const int left = FollowLesson();
                if (one.beginsAnew) EXPECT_EQ(left, steps);
                ExpectFreePlay();
            }
        Restart();
    }
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

// Lessons name things and not cells: a level that lost its new thing would lose its lesson.
TEST_F(LevelTutorialTest, EveryLessonFindsWhatItSpeaksOf) {
    const APFTUEScriptData script = *LocalDataManager::Instance().GetAPFTUEScript();
    for (const APFTUEStage& stage : script.StagesData) {
        SCOPED_TRACE(stage.level);
        const int skipped = log.Count("skips");
        StartLevel(stage.level);
        EXPECT_EQ(FollowLesson(), std::ssize(stage.StepsData) - 1);
        if (stage.level > lastLessonLevel) {
            EXPECT_EQ(log.Count("skips"), skipped);
        }
        ExpectFreePlay();
        Restart();
    }
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

// Not even that of the level which has the stage's number.
TEST_F(LevelTutorialTest, NoLessonTakesAMoveOrThePauseInTheLeague) {
    MetaIngameDataBridge::Instance().CurrentModeType = eGameMode::LEAGUE_PROGRESSION;
    player.CurrentLeagueStage = 1;
    StartLevel(1);
    EXPECT_EQ(FollowLesson(), 0);
    ExpectFreePlay();
}

// A match reaches a cage with the caged piece, a stone from beside; where there is no such move, a tap goes on.
TEST_F(LevelTutorialTest, FindsTheMoveThatShowsTheNewThing) {
    const BoardData plain = Draw({"A...", ".AA.", "...."});
    struct Case {
        SquareTypes type;
        Cell cell;
        bool holdsPiece;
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
        if (!one.holdsPiece) board[one.cell].piece = nullptr;
        const auto move = FindMoveFor(board, {one.cell});
        EXPECT_EQ(move ? std::optional(move->from) : std::nullopt, one.from);
    }
    // A number goes with its piece.
    for (const auto& [cell, reached] : {std::pair<Cell, bool>{0, true}, {4, false}, {5, true}}) {
        SCOPED_TRACE(cell);
        BoardData board = plain;
        board[cell].piece = MakePiece({.COLOR = plain[cell].piece->COLOR, .plusNVal = 5});
        EXPECT_EQ(FindMoveFor(board, {cell}).has_value(), reached);
    }
}

TEST_F(LevelTutorialTest, OnlyWhatIsAskedForCanBeDone) {
    StartLevel(2);
    const auto swap = WaitForStep();
    ASSERT_EQ(swap.size(), 2u);
    const std::vector<std::string> before = Show(Level().Board());
    Do({Level().GetSquare(3, 4)->Position(), Level().GetSquare(4, 4)->Position()});
    Run(1);
    EXPECT_EQ(Show(Level().Board()), before);
    Do({swap[1], swap[0]});  // the other way round is as good
    const auto rocket = WaitForStep();
    ASSERT_EQ(rocket.size(), 1u);
    EXPECT_EQ(Level().GetItem(3, 3)->currentType, ItemsTypes::VERTICAL_STRIPPED);
}

// A downloaded script may know another board than the one that is played.
TEST_F(LevelTutorialTest, LeavesOutWhatTheBoardDoesNotAllow) {
    Publish(R"json(
        {"StepType": 4, "Data": ["Top", "strFree", "(90,2)", "(3,-1)", "tap", "0", ""], "DarkLayerOpacity": 1},
        {"StepType": 4, "Data": ["Top"], "DarkLayerOpacity": 1},
        {"StepType": 5, "Data": ["Top", "strFree", "Dynamite", "tap", "0"], "DarkLayerOpacity": 1},
        {"StepType": 3, "Data": ["Nowhere", "strFree", " (0,0) ", "tap", "soon"], "DarkLayerOpacity": 1},
        {"StepType": 77, "Data": [], "DarkLayerOpacity": 1})json");
    StartLevel(7);
    EXPECT_EQ(FollowLesson(), 1);
    ExpectFreePlay();
}

TEST_F(LevelTutorialTest, AnObjectStandsOutAlsoWhileTheHandPointsToACell) {
    Publish(
        R"json({"StepType": 1, "Data": ["Top", "strFree", "(3,3)", "tap", "0", "Targets"], "DarkLayerOpacity": 1})json");
    StartLevel(7);
    EXPECT_FALSE(WaitForStep().empty());
    EXPECT_TRUE(Scenes::FindObject("Targets")->Get<Canvas>());
}

}  // namespace
}  // namespace brisklane
