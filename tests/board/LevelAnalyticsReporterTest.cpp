/*
 * Plays one small level from start to win with analytics attached and checks the events that are
 * left pending. Configuration, profile and lives are set up first, because the reporter and the
 * level manager then run together on one scene object. A single swap decides the level, after
 * which the event list is reduced to the entries of interest and compared in order. The fixture
 * resets the global state that would otherwise reach later tests.
 */
#include <gmock/gmock.h>

#include "analytics/mirror/FirebaseApplication.h"
#include "board/BoardActivity.h"
#include "board/level_flow/LevelAnalyticsReporter.h"
#include "board/level_flow/ProfilePlayerState.h"
#include "engine/core/Json.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/lives/LivesManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "tests/analytics/AnalyticsTest.h"
#include "tests/board/LevelTest.h"

namespace brisklane {
namespace {

class LevelAnalyticsReporterTest : public AnalyticsTest {
protected:
    ~LevelAnalyticsReporterTest() override {
        LevelManager::GivenText.clear();
        LoadedGameConfigurations::Instance().miscellaneousConfigs = {};  // other tests play without a profile
    }
};

TEST_F(LevelAnalyticsReporterTest, PlayedLevelReportsItsStartAndEnd) {
    Begin();
    FirebaseApplication::Init();
    ConfigManager::Instance().InitConfigManager();
    SceneObject::Create("Profile").Add<CustomDataManager>();
    LocalDataManager::Instance().Init();
    Player().FtueStagesCompleted = 1000;
    SceneObject::Create("Lives").Add<LivesManager>();
    MetaIngameDataBridge::Instance().PreGameBoosterList = {BoostType::Rainbow};
    // The goals come after the score goal that LevelText writes itself, and the expected
    // goals_comp shows that they replace it.
    LevelManager::GivenText =
        LevelText({"AABCAA", "BCAABC", "AABCAA", "BCAABC"}, "TARGETS ITEM1:3\nItem Gen Cols 99\n");
    SceneObject& game = SceneObject::Create("Game");
    game.Add<ProfilePlayerState>();
    game.Add<LevelAnalyticsReporter>();
    LevelManager& level = game.Add<LevelManager>();
    ASSERT_TRUE(RunUntil([&] { return level.gameStatus() == GameState::Playing && level.activity->IsSettled(); }));
    // Wherever the player's pinwheel lands, there is an A next to it.
    const auto rainbow = [&level]() -> Item* {
        const auto items = level.GetItems();
        const auto found = std::ranges::find(items, ItemsTypes::RAINBOW, &Item::currentType);
        return found == items.end() ? nullptr : *found;
    };
    // The booster's piece may appear only after play has begun. Without this wait, the dereference
    // below could hit a null pointer.
    ASSERT_TRUE(RunUntil([&] { return rainbow() && level.activity->IsSettled(); }));
    Square& from = *rainbow()->square;
    // At the edge of the board GetSquare gives null, and a cell may hold no piece, so both are
    // checked before the colour.
    for (const Coord side : {Coord{1, 0}, Coord{-1, 0}, Coord{0, 1}, Coord{0, -1}}) {
        Square* to = level.GetSquare(from.col + side.col, from.row + side.row);
        if (!to || !to->item || !to->item->MatchesColor(0)) continue;
        level.moves->Swap(from, *to);
        break;
    }
    ASSERT_TRUE(RunUntil([&] { return level.gameStatus() == GameState::Win; }));

    std::vector<std::string> reported;
    for (const Value& event : PendingEvents()) {
        const std::string name = *Find(event, "event_name").As<std::string>();
        // An event that carries no level is written as "null", which gives "app_stepnull" in the
        // list below.
        if (name.starts_with("level") || name == "ecn_item_free" || name == "app_step")
            reported.push_back(name + WriteJson(Find(event, "custom", "level")));
        // This check and the next are skipped if their event is missing. The ordered list below
        // catches that case.
        if (name == "level_start") EXPECT_EQ(WriteJson(Find(event, "custom", "itm_use")), R"({"rainbow":1})");
        // The board starts with twelve As, but the completed goal is expected to stop at the 3
        // that were asked for.
        if (name == "level_end") EXPECT_EQ(WriteJson(Find(event, "custom", "goals_comp")), R"({"item1":3})");
    }
    EXPECT_THAT(reported, testing::ElementsAre("level_start1", "app_stepnull", "level_up2", "level_end1",
                                               "ecn_item_free1", "app_stepnull"));
    EXPECT_THAT(PlatformCalls(), testing::Contains("user_property max_level 2"));
}

}  // namespace
}  // namespace brisklane
