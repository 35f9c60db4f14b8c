#include <gmock/gmock.h>

#include "engine/draw/Display.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

class LevelSceneTest : public LevelTest {
protected:
    void SetUp() override { Display::Open(Screen::Headless(720, 1280)); }
    void TearDown() override { Display::Close(); }
};

TEST_F(LevelSceneTest, ShowsTheBoardAndPlaysTheSameMoves) {
    LevelManager::GivenText = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"});
    Scenes::Load("game");
    level = Scenes::FindFirst<LevelManager>();
    ASSERT_TRUE(level);
    level->BecomeSeen();
    RunUntil([this] { return level->gameStatus() == GameState::Playing && level->moves->IsQuiet(); });
    Swap({2, 2}, {2, 3});
    Settle();
    EXPECT_THAT(Shown(), testing::ElementsAre("   EF", "BCDFB", "CDEDE", "BECEF"));
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

}  // namespace
}  // namespace brisklane
