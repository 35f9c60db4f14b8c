/*
 * Tests the tool buttons beside the board in a running level: selecting, using and buying tools,
 * and how the buttons share the window with boards of different sizes. The tests change the
 * player's level, tools or coins, act through buttons or simulated touches, and then read the
 * level manager and the player. Display size and player level are set before the level starts.
 */
#include <gtest/gtest.h>

#include "board/boosters/Boosters.h"
#include "board/panel/BoardFrame.h"
#include "board/panel/LevelPanel.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Button.h"
#include "engine/ui/Touch.h"
#include "game/config/records/BoostersList.h"
#include "game/interfaces/Store.h"
#include "level_screens/boosters/BoostIcon.h"
#include "level_screens/boosters/BoostShopNew.h"
#include "level_screens/boosters/BoosterPanel.h"
#include "level_screens/boosters/BuyBoosterPopup.h"
#include "tests/level_screens/GameSceneTest.h"

namespace brisklane {
namespace {

class BoosterButtonsTest : public GameSceneTest {
protected:
    // Hides the overloads of the base class, so tests that bring their own board or set the level
    // themselves must write GameSceneTest::StartLevel.
    void StartLevel(int playerLevel) {
        player.CurrentMatchThreeLevel = playerLevel;
        GameSceneTest::StartLevel();
    }
    static BoostIcon& Button(BoostType kind) {
        std::vector<BoostIcon*> icons;
        Scenes::FindFirst<BoosterPanel>()->Object().CollectInChildren(icons);
        // The panel must contain this kind, because the result of the search is dereferenced
        // without a check.
        return **std::ranges::find(icons, kind, &BoostIcon::type);
    }
    static BoostType SelectedTool() { return LevelManager::Instance()->boosters->ActivatedBoost(); }
};

TEST_F(BoosterButtonsTest, ToolCountFallsOnlyWhenItIsUsedAndSurvivesARestart) {
    StartLevel(30);
    for (const BoostType kind : {BoostType::Shovel, BoostType::ClearRowRL}) {
        Button(kind).ActivateBoost();
        EXPECT_EQ(SelectedTool(), kind);
        // A second activation puts the tool back, so the count is still the initial 3.
        Button(kind).ActivateBoost();
        EXPECT_EQ(SelectedTool(), BoostType::None);
        EXPECT_EQ(player.BoosterQuantity(kind), 3);

        Button(kind).ActivateBoost();
        const Vec2 place = LevelManager::Instance()->GetSquare(1, 3)->Position();
        LevelManager::Instance()->moves->Press(place);
        LevelManager::Instance()->moves->Release(place);
        // The board may still count as ready right after the release, so at least one frame runs
        // before IsReady is asked. The limit of 1200 frames is 20 seconds at 60 frames per second.
        for (int frame = 0; frame < 1200 && (frame == 0 || !IsReady()); ++frame) RunFrame();
        EXPECT_EQ(player.BoosterQuantity(kind), 2);
    }
    // Restarting as killed sends no quit message, so the count of 2 must have been stored when the
    // tool was used.
    Restart(true);
    for (const BoostType kind : {BoostType::Shovel, BoostType::ClearRowRL})
        EXPECT_EQ(player.BoosterQuantity(kind), 2) << static_cast<int>(kind);
}

TEST_F(BoosterButtonsTest, ButtonsDoNotCoverALargeBoard) {
    player.CurrentMatchThreeLevel = 30;
    for (const auto& [width, height] : {std::pair{720, 1280}, {1080, 2400}, {1600, 900}}) {
        Display::Open(Screen::Headless(width, height));
        GameSceneTest::StartLevel(LevelText({"BCDEFBCDE", "DEFBCDEFB", "BCDEFBCDE", "DEFBCDEFB", "BCDEFBCDE",
                                             "DEFBCDEFB", "BCDEFBCDE", "AACBEDFCB", "BEAEFBDEF"}));
        // A touch target found at the centre of a square would take the player's touch away from
        // the board.
        for (const Square* square : LevelManager::Instance()->GetSquaresArray())
            EXPECT_FALSE(Touch::At(square->Position()))
                << width << " x " << height << ": " << square->col << "," << square->row;
    }
}

TEST_F(BoosterButtonsTest, PlayerWithoutAToolCanBuyAPack) {
    StartLevel(30);
    // The player starts with 3 of this tool, so none is left, and activating it must offer a pack
    // instead of selecting it.
    player.RemoveBooster(BoostType::Hand, 3);
    Button(BoostType::Hand).ActivateBoost();
    EXPECT_EQ(SelectedTool(), BoostType::None);
    Run(1);
    auto* popup = Scenes::FindFirst<BuyBoosterPopup>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Pause);
    const BoosterData& pack = *configs.boosterConfig->Find(BoostType::Hand);
    // Sets the balance to exactly the price, whatever it was: with 500 coins and a price of 120,
    // it adds -380. The purchase must then leave 0.
    player.AddCoins(pack.Cost - player.CoinsCount);
    popup->Object().Find("Frame/Buy")->Get<engine::Button>()->Click();
    EXPECT_EQ(player.BoosterQuantity(BoostType::Hand), pack.InstancesOnPurchase);
    EXPECT_EQ(player.CoinsCount, 0);
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Playing);
}

TEST_F(BoosterButtonsTest, PlusSignOpensTheShopOnlyIfNoToolIsLeft) {
    // Takes the place of the coin shop and counts how often the game opens it.
    struct Shops : Shop {
        Shops() { Register(); }
        void OpenForCoins() override { ++opened; }
        int opened = 0;
    } shops;
    StartLevel(30);
    const BoostIcon& hand = Button(BoostType::Hand);
    // Looks up the position again for each tap. The frame between press and release lets the game
    // see the finger down.
    const auto tapCorner = [&] {
        const Vec2 corner = Camera::Main()->WorldToScreen(hand.indicator->WorldPosition());
        Input::Press(corner);
        RunFrame();
        Input::Release(corner);
        RunFrames(2);
    };
    tapCorner();
    EXPECT_EQ(SelectedTool(), BoostType::Hand) << "a tap on the count must select the tool";
    // Deselects the tool that the first tap selected, so that the next tap starts with nothing
    // selected.
    Button(BoostType::Hand).ActivateBoost();
    player.RemoveBooster(BoostType::Hand, 3);
    // Gives the button a frame to notice that the count is now 0 before the same corner is tapped
    // again.
    RunFrame();
    tapCorner();
    EXPECT_EQ(SelectedTool(), BoostType::None);
    ASSERT_EQ(LevelManager::Instance()->gameStatus(), GameState::Pause);
    auto& window = *Scenes::FindFirst<BoostShopNew>();
    auto& buy = *window.Object().Find("Frame/Buy")->Get<engine::Button>();
    const BoosterData& pack = *configs.boosterConfig->Find(BoostType::Hand);
    // Leaves the player one coin short. The first click must therefore open the coin shop and sell
    // nothing, and the coin added afterwards makes the same click succeed.
    player.AddCoins(pack.Cost - 1 - player.CoinsCount);
    Run(1);
    buy.Click();
    EXPECT_EQ(shops.opened, 1);
    EXPECT_EQ(player.BoosterQuantity(BoostType::Hand), 0);
    player.AddCoins(1);
    buy.Click();
    EXPECT_EQ(player.BoosterQuantity(BoostType::Hand), pack.InstancesOnPurchase);
    EXPECT_EQ(player.CoinsCount, 0);
    Run(1);
    // The window is still read after it has closed, so the test relies on its object being
    // deactivated, not destroyed.
    EXPECT_FALSE(window.Object().IsActive());
    EXPECT_EQ(LevelManager::Instance()->gameStatus(), GameState::Playing);
}

// In these windows, the tools are in two rows.
TEST_F(BoosterButtonsTest, TrayDisappearsWithItsTools) {
    player.CurrentMatchThreeLevel = 30;
    for (const auto& [width, height] : {std::pair{1080, 2400}, {1600, 900}}) {
        Display::Open(Screen::Headless(width, height));
        GameSceneTest::StartLevel();
        const CanvasGroup& tray = *Scenes::FindFirst<BoardFrame>()->tray;
        EXPECT_EQ(tray.alpha, 1);
        LevelManager::Instance()->SetGameStatus(GameState::PreFailed);
        // The comparison with 0 is exact, so fading out must be finished within this half second.
        Run(0.5);
        EXPECT_EQ(tray.alpha, 0);
    }
}

TEST_F(BoosterButtonsTest, LargeBoardDoesNotCoverTheStars) {
    Display::Open(Screen::Headless(768, 1024));
    // Eleven rows make the board taller than it is wide, which pushes it towards the stars in this
    // window.
    GameSceneTest::StartLevel(LevelText({"BCDEFBCDE", "DEFBCDEFB", "BCDEFBCDE", "DEFBCDEFB", "BCDEFBCDE", "DEFBCDEFB",
                                         "BCDEFBCDE", "DEFBCDEFB", "BCDEFBCDE", "AACBEDFCB", "BEAEFBDEF"}));
    const BoardFrame& frame = *Scenes::FindFirst<BoardFrame>();
    const float stars = Scenes::FindFirst<LevelPanel>()->stars.back()->Parent()->WorldRect().position.y;
    EXPECT_GT(stars, frame.edges->WorldRect().Top());
    // The sprig counts only while it is shown; a hidden one may overlap the stars. Larger y means
    // higher here.
    EXPECT_TRUE(!frame.upperSprig->IsActive() || stars > frame.upperSprig->WorldRect().Top());
}

}  // namespace
}  // namespace brisklane
