#include <gtest/gtest.h>

#include "board/boosters/Boosters.h"
#include "engine/draw/Camera.h"
#include "level_screens/boosters/BoostIcon.h"
#include "level_screens/boosters/BoosterPanel.h"
#include "level_screens/boosters/BuyBoosterPopup.h"
#include "tests/level_screens/GameSceneTest.h"

namespace brisklane {
namespace {

class BoosterButtonsTest : public GameSceneTest {
protected:
    void StartLevel(int playerLevel) {
        player.CurrentMatchThreeLevel = playerLevel;
        GameSceneTest::StartLevel();
    }
    static BoostIcon& Button(BoostType kind) {
        std::vector<BoostIcon*> icons;
        Scenes::FindFirst<BoosterPanel>()->Object().CollectInChildren(icons);
        return **std::ranges::find(icons, kind, &BoostIcon::type);
    }
    static BoostType Aimed() { return LevelManager::Instance()->boosters->ActivatedBoost(); }
};

TEST_F(BoosterButtonsTest, AToolIsTakenUpPutDownAndUsedAndItsCountSurvivesARestart) {
    StartLevel(30);
    for (const BoostType kind : {BoostType::Shovel, BoostType::ClearRowRL}) {
        Button(kind).ActivateBoost();
        EXPECT_EQ(Aimed(), kind);
        Button(kind).ActivateBoost();
        EXPECT_EQ(Aimed(), BoostType::None);
        EXPECT_EQ(player.BoosterQuantity(kind), 3);

        Button(kind).ActivateBoost();
        const Vec2 place = LevelManager::Instance()->GetSquare(1, 3)->Position();
        LevelManager::Instance()->moves->Press(place);
        LevelManager::Instance()->moves->Release(place);
        for (int frame = 0; frame < 1200 && (frame == 0 || !IsReady()); ++frame) RunFrame();
        EXPECT_EQ(player.BoosterQuantity(kind), 2);
    }
    Restart(true);
    for (const BoostType kind : {BoostType::Shovel, BoostType::ClearRowRL})
        EXPECT_EQ(player.BoosterQuantity(kind), 2) << static_cast<int>(kind);
}

TEST_F(BoosterButtonsTest, WhoHasNoneMayBuyAPack) {
    StartLevel(30);
    player.RemoveBooster(BoostType::Hand, 3);
    Button(BoostType::Hand).ActivateBoost();
    EXPECT_EQ(Aimed(), BoostType::None);
    Run(1);
    auto* popup = Scenes::FindFirst<BuyBoosterPopup>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Pause);
    player.AddCoins(900 - player.CoinsCount);
    popup->OnActionButton();
    EXPECT_EQ(player.BoosterQuantity(BoostType::Hand), 3);
    EXPECT_EQ(player.CoinsCount, 0);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Playing);
}

TEST_F(BoosterButtonsTest, ToolsStandBesideTheBoardInWideWindows) {
    Display::Open(Screen::Headless(1280, 960));
    StartLevel(30);
    const auto across = [](Vec2 place) { return Camera::Main()->WorldToScreen(place).x; };
    const float boardBegins = across(LevelManager::Instance()->GetSquare(0, 0)->Position());
    for (const BoostType kind : {BoostType::Shovel, BoostType::Hand, BoostType::ClearRowRL}) {
        const float middle = across(Button(kind).Object().WorldRect().Center());
        EXPECT_GT(middle, 0);
        EXPECT_LT(middle, boardBegins);
    }
}

}  // namespace
}  // namespace brisklane
