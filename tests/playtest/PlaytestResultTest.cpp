/*
 * Plays level files through the playtest screens: winning, losing, leaving, shopping, switching
 * levels and restarting. Open writes a file, loads it and waits until the level can be played; it
 * also sets the level pointer that the other helpers use, so it has to come first. The tests then
 * force a state with SetGameStatus instead of making moves, and wait for the screen that follows.
 * The last test starts the real program as a separate process.
 */
#include <fstream>
#include <gmock/gmock.h>

#include "board/LevelManager.h"
#include "board/level_flow/LevelReports.h"
#include "board/panel/LevelPanel.h"
#include "engine/core/BoostProcess.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Input.h"
#include "engine/draw/Display.h"
#include "engine/draw/Label.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "game/popups/PopupManager.h"
#include "level_screens/boosters/BoostIcon.h"
#include "playtest/BoostShop.h"
#include "playtest/GemsShop.h"
#include "playtest/InitScript.h"
#include "playtest/LevelsMap.h"
#include "playtest/MenuComplete.h"
#include "playtest/MenuPlay.h"
#include "playtest/OpenPlaytest.h"
#include "playtest/PreFailed.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

class PlaytestTest : public LevelTest {
protected:
    // The screens need a display, so it is opened before any level and closed after the test.
    // Headless means that no window appears.
    PlaytestTest() { Display::Open(Screen::Headless(720, 1280)); }
    ~PlaytestTest() override { Display::Close(); }
    std::string File(const std::string& name) {
        const std::filesystem::path file = data.folder / name;
        // The temporary stream is closed at the end of this statement, so the file is complete
        // before its path is returned.
        std::ofstream(file) << LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"},
                                         "Available Boosts Stripes,Rainbow\nItem Gen Cols 99\n");
        return file.string();
    }
    void Open(const std::string& name) {
        // Switches to a data folder of its own before anything is loaded, which keeps the player's
        // preferences out of reach of the playtest.
        UsePlaytestFolder();
        OpenPlaytest(File(name));
        RunFrames(2);
        level = LevelManager::Instance().Get();
        WaitFor(GameState::Playing);
        Settle();
    }
    void WaitFor(GameState state) {
        RunUntil([&] { return level->gameStatus() == state; });
    }
    void LoseLevel() {
        // The limit is used up before the state changes, so the level looks as if the player had
        // run out of it.
        level->Limit = 0;
        level->SetGameStatus(GameState::PreFailed);
        RunUntil([] { return Scenes::FindFirst<PreFailed>() != nullptr; });
    }
    static InitScript& PlaytestPlayer() { return *InitScript::Instance(); }
    // Returns the number of unlocked tools.
    static int CountUnlockedTools() {
        const std::vector<BoostIcon*> tools = Scenes::FindAll<BoostIcon>();
        return static_cast<int>(std::ranges::count_if(tools, &BoostIcon::IsUnlocked));
    }
};

TEST_F(PlaytestTest, WinningEarnsGemsAndLeavesThePlayersProgressUnchanged) {
    Preferences::SetInt("ConsecutiveLossCount", 4);
    Preferences::SetText("UserLanguage", "German");
    Preferences::Save();
    // The path must be taken before Open, which changes the data folder.
    const std::filesystem::path players = DataFolder::Root() / "preferences.json";
    const auto before = ReadFile(players);
    ASSERT_TRUE(before);

    Open("12.txt");
    EXPECT_EQ(level->currentLevel, 12);
    // The player's settings are still readable in the playtest, although nothing is written back
    // to them.
    EXPECT_EQ(Preferences::GetText("UserLanguage"), "German");
    PlaytestPlayer().AddLife(-3);
    level->SetGameStatus(GameState::PreWinAnimations);
    WaitFor(GameState::Win);
    EXPECT_TRUE(Scenes::FindFirst<MenuComplete>());
    EXPECT_GT(PlaytestPlayer().Gems, 20);  // leftover moves earn gems
    EXPECT_EQ(PlaytestPlayer().GetLife(), 3);
    Preferences::Save();
    // Gems and lives have been saved by now, yet the player's file must be the same byte for byte.
    EXPECT_EQ(ReadFile(players), before);

    Scenes::FindFirst<MenuComplete>()->OnPopupClose();
    WaitFor(GameState::PlayScreen);
    RunFrame();
    // On the play screen there is nothing to go back to, so the key ends the program.
    Input::PressKey(Key::Back);
    RunFrame();
    EXPECT_TRUE(World::IsQuitRequested());
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

// The second try starts from the play screen without loading the file again, so whatever the win
// did to the goals has to be undone by the game.
TEST_F(PlaytestTest, GoalsAreVisibleInTheNextTryAfterAWin) {
    Open("12.txt");
    level->SetGameStatus(GameState::PreWinAnimations);
    WaitFor(GameState::Win);
    Scenes::FindFirst<MenuComplete>()->OnPopupClose();
    WaitFor(GameState::PlayScreen);
    RunFrame();
    Scenes::FindFirst<MenuPlay>()->Play();
    WaitFor(GameState::Playing);
    Run(1);
    const SceneObject& goals = *Scenes::FindFirst<LevelPanel>()->goals;
    EXPECT_TRUE(goals.IsActive());
    EXPECT_EQ(goals.GetPose(), Pose{});  // neither moved nor shrunk
}

// Level 5 unlocks tools by its number and gets one; a file name without a number has no such limit
// and gets all seven.
TEST_F(PlaytestTest, FileNumberUnlocksToolsAndDraftsHaveAllOfThem) {
    Open("5.txt");
    EXPECT_EQ(CountUnlockedTools(), 1);
    // Leaves the folder chosen by the first Open. Otherwise the second playtest folder would be
    // made inside the first.
    DataFolder::SetRoot(data.folder);
    Open("draft.txt");
    EXPECT_EQ(CountUnlockedTools(), 7);
}

TEST_F(PlaytestTest, PlayerCanLeaveAndTryAgainWithBoosters) {
    Open("20.txt");
    level->SetGameStatus(GameState::Pause);
    level->reports->LevelSkipEvent();
    EXPECT_EQ(level->gameStatus(), GameState::PlayScreen);
    // The level was paused, so leaving it has to set time going again, or the play screen would
    // stand still.
    EXPECT_EQ(Clock::TimeScale(), 1);
    RunFrame();
    // The level text offers Stripes and Rainbow, which gives two entries; index 1 is Rainbow.
    const std::vector<PreBoost*> offered = Scenes::FindAll<PreBoost>();
    ASSERT_EQ(offered.size(), 2u);
    offered[1]->OnPressed();
    Scenes::FindFirst<MenuPlay>()->Play();
    WaitFor(GameState::Playing);
    Run(6);
    // The chosen booster must put exactly one rainbow item on the board and cost one of the three
    // in stock.
    EXPECT_EQ(std::ranges::count(level->GetItems(), ItemsTypes::RAINBOW, &Item::currentType), 1);
    EXPECT_EQ(PlaytestPlayer().BoosterCount(BoostType::Rainbow, 3), 2);

    // The game asks for a rating after every second level.
    EXPECT_FALSE(PopupManager::Instance()->IsPopupOpenedOrOpening());
    PlaytestPlayer().ShowRateEvery = 2;
    level->SetGameStatus(GameState::GameOver);
    EXPECT_TRUE(PopupManager::Instance()->IsPopupOpenedOrOpening());
}

TEST_F(PlaytestTest, PlayScreenSwitchesToOtherLevelsOfTheFolder) {
    File("8.txt");
    // A neighbour that can't be read as a level, for the second press of the button below.
    std::ofstream(data.folder / "9.txt") << "no level";
    Open("7.txt");
    level->SetGameStatus(GameState::GameOver);
    const LevelsMap& map = *Scenes::FindFirst<LevelsMap>();
    const auto select = [&map] { map.next->Get<Button>()->Clicked(); };
    // 7 is the lowest number in the folder, so there is nothing before it.
    EXPECT_FALSE(map.previous->IsActive());
    select();
    EXPECT_EQ(level->currentLevel, 8);
    EXPECT_TRUE(map.previous->IsActive());
    select();
    EXPECT_THAT(log.Errors(), testing::ElementsAre(testing::HasSubstr("9.txt, the board has no cells")));
    EXPECT_EQ(level->currentLevel, 8) << "a broken text is left alone";

    // This developer setting skips the play screen once.
    Preferences::SetInt("OpenLevelTest", 1);
    level->SetGameStatus(GameState::GameOver);
    WaitFor(GameState::Playing);
    // The setting was used up by the previous start, so this time the play screen appears.
    level->SetGameStatus(GameState::GameOver);
    EXPECT_EQ(level->gameStatus(), GameState::PlayScreen);
}

TEST_F(PlaytestTest, ContinuingCostsMoreEachTimeUntilTheGemsAreGone) {
    Open("1.txt");
    // From 20 gems the first continuation takes 5 and the second 8, which leaves 15 and then 7.
    for (const int left : {15, 7}) {
        LoseLevel();
        Scenes::FindFirst<PreFailed>()->Continue();
        WaitFor(GameState::Playing);
        EXPECT_EQ(PlaytestPlayer().Gems, left);
        EXPECT_EQ(level->Limit, 5);
    }
    LoseLevel();
    // The third one costs more than 7 gems, so nothing is taken and the shop for gems opens
    // instead.
    Scenes::FindFirst<PreFailed>()->Continue();
    Run(1);
    EXPECT_EQ(PlaytestPlayer().Gems, 7);
    // The first offer adds 10 gems: 7 + 10 = 17.
    Scenes::FindFirst<GemsShop>()->Buy(0);
    // Don't wait in game time, because the shop may have paused the level.
    RunUntil([] { return Scenes::FindFirst<Reward>() != nullptr; });
    EXPECT_EQ(Scenes::FindFirst<Reward>()->count->text, "+10");
    EXPECT_EQ(PlaytestPlayer().Gems, 17);
    Scenes::FindFirst<PreFailed>()->OnPopupClose();
    WaitFor(GameState::PlayScreen);
}

TEST_F(PlaytestTest, PlayerWithoutAToolBuysSomeForGems) {
    Open("5.txt");
    Preferences::SetInt("Shovel", 0);
    const std::vector<BoostIcon*> tools = Scenes::FindAll<BoostIcon>();
    BoostIcon& shovel = **std::ranges::find(tools, BoostType::Shovel, &BoostIcon::type);
    // Leaves 10 of the 20 gems, too few for offer 2 and exactly enough for offer 1.
    PlaytestPlayer().SpendGems(10);
    // With none in stock, using the tool pauses the level and opens the shop.
    shovel.ActivateBoost();
    EXPECT_EQ(level->gameStatus(), GameState::Pause);
    BoostShop& shop = *Scenes::FindFirst<BoostShop>();
    shop.BuyBoost(2);
    EXPECT_EQ(PlaytestPlayer().BoosterCount(BoostType::Shovel, 3), 0) << "the player can't afford it";
    Scenes::FindFirst<GemsShop>()->HidePopup();
    shop.BuyBoost(1);
    EXPECT_EQ(PlaytestPlayer().Gems, 0);
    // One purchase gives three tools, and the icon has to show the new number without being
    // reopened.
    EXPECT_EQ(shovel.boostCount->text, "3");
    WaitFor(GameState::Playing);

    // If a popup is closed twice, only the last callback runs.
    shop.SetBoost(BoostType::Shovel);
    std::string calls;
    shop.HidePopup([&calls] { calls += "first"; });
    shop.HidePopup([&calls] { calls += "last"; });
    Run(1);
    EXPECT_EQ(calls, "last");
    EXPECT_FALSE(shop.Object().IsActive());
}

TEST_F(PlaytestTest, RestartOpensTheSameLevel) {
    // Resolves the path of the running test on Linux; the game is expected in the same folder.
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "brisklane";
    bp::opstream script;
    bp::child game(bp::exe = program.string(),
                   bp::args = {"--headless", "--data", (data.folder / "player").string(), "--level", File("3.txt"),
                               "--script", "-"},
                   bp::std_in<script, bp::std_out> bp::null, bp::std_err > bp::null);
    // The script goes through standard input, and endl flushes it. Without that the game could
    // wait for commands still in the buffer.
    script << "until state Playing\nrestart\nuntil state Playing 10\nquit" << std::endl;
    game.wait();
    EXPECT_EQ(game.exit_code(), 0);
    // A nested folder would mean that the restarted game took the playtest's data for the player's
    // and made another copy inside.
    EXPECT_FALSE(std::filesystem::exists(data.folder / "player/trial/trial"));
}

}  // namespace
}  // namespace brisklane
