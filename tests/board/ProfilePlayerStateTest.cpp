#include <gtest/gtest.h>

#include "board/LevelManager.h"
#include "board/interfaces/LevelScreens.h"
#include "board/level_flow/ProfilePlayerState.h"
#include "engine/scene/World.h"
#include "game/lives/LivesManager.h"
#include "level_screens/NextLevel.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

class LevelLifeTest : public kit::PlayerTest {
protected:
    void StartLevel(std::string text) {
        SceneObject::Create("Lives").Add<LivesManager>();
        player.FtueStagesCompleted = 1000;
        // GivenText is static, so it is set before this call adds its LevelManager, and it
        // replaces the text left by an earlier call.
        LevelManager::GivenText = std::move(text);
        SceneObject& game = SceneObject::Create("Game");
        game.Add<ProfilePlayerState>();
        game.Add<LevelManager>();
        RunFrames(2);
    }
};

TEST_F(LevelLifeTest, UnplayableLevelCostsNoLifeAndReturnsHome) {
    int broken = 0;
    LevelManager::OnLevelBroken.Add([&broken](int level) { broken = level; });
    // The first text has LIMITS for LIMIT and no cells, the second an unclosed collector list, the
    // third a lone 00 where the playable texts have 10.
    for (const char* text : {"SIZE 9/9\nLIMITS 0/30\n", "SIZE 1/1\nLIMIT 0/30\nCollectors [0,0] [0\n10\n0,0\n",
                             "SIZE 1/1\nLIMIT 0/30\n00\n8,0\n"}) {
        // Without this reset, the 1 from the first text would also satisfy the check for the next
        // two.
        broken = 0;
        StartLevel(text);
        EXPECT_EQ(broken, 1);
        EXPECT_EQ(Lives().LivesCount(), 5);
        EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::PlayScreen);
    }
    // The handler refers to a local variable, so it has to go before the test returns.
    LevelManager::OnLevelBroken.Clear();
    EXPECT_EQ(log.Count("Level 1 can't be played"), 3);
}

TEST_F(LevelLifeTest, InvalidPublishedLevelIsReplacedByThePackagedOne) {
    const std::string packaged = *LocalDataManager::Instance().GetLevelTextAsset(1, true);
    LevelConfig wanted;
    wanted.ProcessGameDataFromString(packaged, 1);
    for (const std::string& broken : {std::string(), packaged.substr(0, packaged.size() / 2), std::string("<html>")}) {
        // The lambda holds its own copy of the text, so it doesn't depend on the loop variable.
        LocalDataManager::Instance().LoadLevelAssets([broken](std::string_view) { return broken; });
        StartLevel("");
        EXPECT_TRUE(LevelManager::Instance()->levelLoaded) << broken;
        const std::optional<LevelConfig> shown = ReadNextLevel();
        ASSERT_TRUE(shown) << broken;
        EXPECT_EQ(shown->ToText(), wanted.ToText());
        EXPECT_EQ(LevelManager::Instance()->LC.targets, wanted.targets);
    }
}

TEST_F(LevelLifeTest, ErrorsInAStoredLevelAreLoggedOnce) {
    const std::string packaged = *LocalDataManager::Instance().GetLevelTextAsset(1, true);
    LocalDataManager::Instance().LoadLevelAssets(
        [text = "Portals [(0,0)]\n" + packaged](std::string_view) { return text; });
    StartLevel("");
    Run(3);
    EXPECT_FALSE(LevelManager::Instance()->GetItems().empty());
    EXPECT_EQ(log.Count("Level 1, line 1: Invalid portal format: [(0,0)]. Expected for e.g."), 1);
    // Also catches a second message about the same portal in other words.
    EXPECT_EQ(log.Count("portal"), 1);
}

TEST_F(LevelLifeTest, ErrorDuringTheSetupReturnsTheLifeAndThePlayerHome) {
    struct BrokenScreens : LevelScreens {
        BrokenScreens() { Register(); }
        void ShowHelp(const std::string&) override { throw std::runtime_error("no help"); }
    } screens;
    int broken = 0;
    LevelManager::OnLevelBroken.Add([&broken](int level) { broken = level; });
    StartLevel("SIZE 1/1\nLIMIT 0/30\nhelpShowOnStart true\n10\n0,0\n");
    // The life is already taken here (5 to 4); the exception from ShowHelp must bring it back to
    // 5.
    EXPECT_EQ(Lives().LivesCount(), 4);
    Run(3);
    LevelManager::OnLevelBroken.Clear();
    EXPECT_EQ(broken, 1);
    EXPECT_EQ(Lives().LivesCount(), 5);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::PlayScreen);
}

TEST_F(LevelLifeTest, LevelCostsOneLife) {
    StartLevel("SIZE 1/1\nLIMIT 0/30\n10\n0,0\n");
    EXPECT_EQ(Lives().LivesCount(), 4);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::PrepareGame);
}

}  // namespace
}  // namespace brisklane
