/*
 * Loads the real game scene on a display without a window and checks both play and layout. The
 * first test makes sure that rendering doesn't change the result of a move. The others compare
 * positions on the screen for several window sizes, where y grows upwards from the lower edge.
 * Each sets GivenText before loading the scene, because the level manager there takes its level
 * from it.
 */
#include <gmock/gmock.h>

#include "board/panel/LevelPanel.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

class LevelSceneTest : public LevelTest {
protected:
    // Tests that need another size open the display again with their own.
    void SetUp() override { Display::Open(Screen::Headless(720, 1280)); }
    void TearDown() override { Display::Close(); }
};

TEST_F(LevelSceneTest, RenderedLevelPlaysTheSameMoves) {
    LevelManager::GivenText = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"});
    Scenes::Load("game");
    // The scene brings its own level manager, so Play isn't used. Setting the inherited pointer
    // makes Swap, Settle and Shown work on it.
    level = Scenes::FindFirst<LevelManager>();
    ASSERT_TRUE(level);
    level->StartRendering();
    RunUntil([this] { return level->gameStatus() == GameState::Playing && level->activity->IsSettled(); });
    Swap({2, 2}, {2, 3});
    Settle();
    // The swap clears the first three cells of the third row. Everything above them drops by one,
    // and without refills the top is left empty.
    EXPECT_THAT(Shown(), testing::ElementsAre("   EF", "BCDFB", "CDEDE", "BECEF"));
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(LevelSceneTest, BoardFitsBetweenPanelAndControls) {
    struct Case {
        int width, height;
        float above, below, left;  // space that the panel and the controls take, in canvas units
        float boardWidth;
    };
    for (const Case& one : {Case{720, 1280, 320, 200, 0, 900},
                            {1080, 2400, 320, 200, 0, 900},
                            {360, 1158, 320, 200, 0, 900},
                            {1920, 1080, 0, 0, 840, 1800},
                            {1024, 768, 0, 0, 820, 1600}}) {
        SCOPED_TRACE(testing::Message() << one.width << " x " << one.height);
        Display::Open(Screen::Headless(one.width, one.height));
        LevelManager::GivenText = LevelText({"BCDEFBCDE", "CDEFBCDEF", "BCDEFBCDE", "CDEFBCDEF"});
        Scenes::Load("game");
        RunUntil([this] {
            // Looked up again in each frame, because the pointer from the previous size must not
            // be used after loading.
            level = Scenes::FindFirst<LevelManager>();
            return level && level->gameStatus() == GameState::Playing;
        });
        World::RunFrame(0.02);
        const Pixels shot = Display::Screenshot();
        for (const int row : {0, one.height - 1})
            EXPECT_NE(shot.Row(row)[one.width / 2], 0xFF000000) << "nothing is drawn at the edge";
        const Rect board = level->BoardRect();
        const Camera& camera = *Camera::Main();
        const Vec2 low = camera.WorldToScreen(board.position),
                   high = camera.WorldToScreen({board.Right(), board.Top()});
        // Size of a canvas unit in pixels. For 1920 x 1080 it is the smaller of 1.78 and 0.5625,
        // so a board of 1800 units must exceed 1012.5 pixels.
        const float unit = std::min(Display::Size().x / 1080, Display::Size().y / 1920);
        EXPECT_GT(low.y, one.below * unit);
        EXPECT_LT(high.y, Display::Size().y - one.above * unit);
        EXPECT_GT(high.x - low.x, one.boardWidth * unit);
        // If there is enough space, the board keeps a distance from the controls on its left.
        const float middle = (Display::Size().x + one.left * unit) / 2;
        // At 1920 x 1080 the controls take 840 * 0.5625 = 472.5 pixels, so the middle of the
        // remaining space is at 1196.25. The board may be up to about 29 pixels to the right of
        // it, but not to the left.
        EXPECT_GE((low.x + high.x) / 2, middle - 1);
        EXPECT_LE((low.x + high.x) / 2, middle + one.left * 0.06f * unit + 1);
        // The remaining checks concern the panel beside the board, which exists only in wide
        // windows.
        if (one.left == 0) continue;
        const Rect goals = level->panel->Object().Find("Top")->WorldRect();
        EXPECT_GE(camera.WorldToScreen(goals.position).x, 0);
        const float distance = low.x - camera.WorldToScreen({goals.Right(), 0}).x;
        // Allows a gap of 10 to 110 units.
        EXPECT_NEAR(distance, 60 * unit, 50 * unit);
        EXPECT_GE(Display::Size().x - high.x, distance - 1) << "the board is too close to the edge of the screen";
    }
}

TEST_F(LevelSceneTest, ScoreBarReachesEachStarAndStarsDoNotOverlap) {
    Display::Open(Screen::Headless(1600, 900));  // the score bar is shortest here
    // In proportion to the points, the stars would be only 2% and 1% of the bar apart and would
    // overlap.
    LevelManager::GivenText = LevelText({"BCDE", "CDEB", "BCDE"}, "STARS 9700/9900/10000\n");
    Scenes::Load("game");
    RunUntil([this] {
        level = Scenes::FindFirst<LevelManager>();
        return level && level->gameStatus() == GameState::Playing;
    });
    const std::vector<WeakRef<SceneObject>>& stars = level->panel->stars;
    const SceneObject& bar = level->panel->scoreBar->Object();
    const auto place = [&](std::size_t star) { return stars[star]->Parent()->WorldRect(); };
    for (std::size_t star = 1; star < stars.size(); ++star)
        EXPECT_GE(place(star).Center().x - place(star - 1).Center().x, place(star).size.x) << star;
    for (std::size_t star = 0; star < stars.size(); ++star) {
        const int points[] = {9700, 9900, 10000};
        // Two seconds of simulated time let the bar reach its new value.
        for (int frame = 0; frame < 100; ++frame) {
            level->panel->ShowNumbers({.points = points[star]});
            World::RunFrame(0.02);
        }
        const Rect whole = bar.WorldRect();
        // The filled part must end within a third of a star's width from the star's centre.
        EXPECT_NEAR(whole.position.x + whole.size.x * level->panel->scoreBar->Value(), place(star).Center().x,
                    place(star).size.x / 3)
            << star;
    }
}

TEST_F(LevelSceneTest, ArrowsBelowATallBoardAreVisibleInAWideWindow) {
    Display::Open(Screen::Headless(1600, 900));
    // Nine rows use the full height, and the collector is in the bottom row, so its arrow is the
    // lowest thing to fit in.
    LevelManager::GivenText = LevelText({"BCD", "CDE", "BCD", "CDE", "BCD", "CDE", "BCD", "CDE", "BCD"},
                                        "Item Gen Cols 99\nCollectors [0,8]\n");
    Scenes::Load("game");
    RunUntil([this] {
        level = Scenes::FindFirst<LevelManager>();
        return level && level->gameStatus() == GameState::Playing;
    });
    level->StartRendering();
    World::RunFrame(0.02);
    const SceneObject& arrow = *level->collectorSquares.front()->Object().Find("Arrow");
    const float halfArrow = LevelView::squareHeight / 4;
    // Measures the lower end of the arrow rather than its centre.
    EXPECT_GT(Camera::Main()->WorldToScreen(arrow.WorldPosition() - Vec2{0, halfArrow}).y, 0);
}

}  // namespace
}  // namespace brisklane
