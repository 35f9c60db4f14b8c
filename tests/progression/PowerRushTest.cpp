/*
 * Tests how a power rush event starts, ends, keeps its tier and gives powerups. The fixture writes
 * two events into the document; Open then starts the manager and lets one frame pass, so a test
 * sets the player's level before calling it. Play hands the tier over through
 * MetaIngameDataBridge, as a level would. Restart and the simulated clock show what outlives a
 * restart or the end of an event.
 */
#include "backend/profile/CloudProfileDataManager.h"
#include "engine/data/Preferences.h"
#include "game/MetaIngameDataBridge.h"
#include "progression/LiveEvents.h"
#include "progression/power_rush/GameEventsData.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;
using enum ItemsTypes;

// The tests start on Sunday, 1 March, at four in the morning on the clock of events.
class PowerRushTest : public kit::PlayerTest {
protected:
    PowerRushTest() {
        kit::Edit(gameEventsData).PowerRushEventData = {
            .UnlockLevel = 5,
            .AllEvents = {
                {.Id = "a", .StartDay = "Saturday", .EndDay = "Monday", .TierRewards = {{{TNT}}, {{RAINBOW}}}},
                {.Id = "b", .StartDay = "Tuesday", .EndDay = "Thursday"}}};
        player.CurrentMatchThreeLevel = 5;
    }
    void Open() {
        PowerRushEventManager::Init();
        RunFrame();
    }
    // Changes the tier like the screens before and after a level.
    void Play(bool win) {
        // The tier must be read before DecreaseTier sets it to 0; in the other order a win would
        // lead to tier 1 whatever came before.
        MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel = rush().CurrentTier();
        rush().DecreaseTier();
        EXPECT_EQ(rush().CurrentTier(), 0);
        if (win) rush().ChangeTier(MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel + 1);
    }
    static PowerRush& rush() { return PowerRush::Get(); }
};

TEST_F(PowerRushTest, WinsRaiseTheTierAndALossResetsIt) {
    Open();
    EXPECT_TRUE(MetaIngameDataBridge::Instance().PowerRushOpenPopup);
    // The fourth win asks for tier 4, but the tier stays at 3.
    for (const int tier : {1, 2, 3, 3}) {
        Play(true);
        EXPECT_EQ(rush().CurrentTier(), tier);
    }
    Restart();
    Open();
    EXPECT_EQ(rush().CurrentTier(), 3);
    const std::vector<std::vector<ItemsTypes>> powerups{{}, {TNT}, {RAINBOW}, {}};  // the document has two tiers
    for (int tier = 0; tier <= 3; ++tier) {
        // PowerupsForLevel goes by this value and not by the current tier, which is still 3 during
        // the loop. Tiers count from 1, so tier 2 gives the second entry, RAINBOW.
        MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel = tier;
        EXPECT_EQ(rush().PowerupsForLevel(), powerups[static_cast<std::size_t>(tier)]);
    }
    Play(false);
    EXPECT_EQ(rush().CurrentTier(), 0);
}

TEST_F(PowerRushTest, PowerupsSurviveAChangedDocument) {
    Open();
    // With no events left in the document, the powerups below have to come from what was saved
    // with the running event.
    kit::Edit(gameEventsData).PowerRushEventData.AllEvents.clear();
    Restart();
    Open();
    EXPECT_EQ(PowerRushEventManager::Instance()->PowerupsOf(2), std::vector{RAINBOW});
}

TEST_F(PowerRushTest, NextEventStartsAtMidnightIfThereIsOne) {
    Open();
    Play(true);
    // 44 hours after Sunday 04:00 is Tuesday 00:00, when b starts. 72 more lead to Friday 00:00,
    // just after its last day, and another 24 to Saturday, when a runs again.
    Clock::SimulateSleep(44h);
    Run(1.1);
    EXPECT_EQ(PowerRushEventManager::Instance()->EventData()->EventUniqueId, "b2");
    EXPECT_EQ(rush().CurrentTier(), 0);
    Clock::SimulateSleep(72h);
    Run(1.1);
    EXPECT_FALSE(rush().UpdateRound());
    EXPECT_TRUE(rush().PowerupsForLevel().empty());
    Clock::SimulateSleep(24h);
    Run(1.1);
    EXPECT_TRUE(rush().UpdateRound());
    // Saturday 00:00 to the end of Monday is three days, and the short Run has already used a
    // little of that.
    EXPECT_EQ(PowerRushEventManager::Instance()->TimeLeft(), "2d 23h");
}

TEST_F(PowerRushTest, EventNeedsItsUnlockLevelAndCanBeDisabled) {
    player.CurrentMatchThreeLevel = 4;
    Open();
    EXPECT_FALSE(rush().UpdateRound());
    player.OnLevelComplete();
    EXPECT_TRUE(rush().UpdateRound());
    Preferences::SetInt("PowerRushDisabled", 1);
    PowerRushEventManager::Init();
    EXPECT_FALSE(rush().UpdateRound());
}

TEST_F(PowerRushTest, EventContinuesWithAReplacedProfile) {
    SceneObject::Create("Cloud").Add<CloudProfileDataManager>();
    SceneObject::Create("LiveEvents").Add<LiveEvents>();
    player.CurrentMatchThreeLevel = 1;
    Open();
    EXPECT_FALSE(rush().UpdateRound());
    player.CurrentMatchThreeLevel = 50;
    CloudProfileDataManager::Instance()->ProfileReplaced();
    RunFrame();
    EXPECT_TRUE(rush().UpdateRound());
}

TEST_F(PowerRushTest, InvalidSavedEventIsReplaced) {
    // The last two values carry tier 3, so tier 0 below shows that the saved event was dropped and
    // not continued.
    for (const char* saved : {"", "{", "[]", R"({"EndTime":"x","EventId":"a"})", R"({"EndTime":"0","CurrentTier":3})",
                              R"({"EndTime":"159000000000000000","CurrentTier":3,"EventId":"a"})"}) {
        Store().SetString("PowerRushEventData", saved);
        PowerRushEventManager::Init();
        RunFrame();
        EXPECT_TRUE(rush().UpdateRound()) << saved;
        EXPECT_EQ(rush().CurrentTier(), 0) << saved;
    }
}

}  // namespace
}  // namespace brisklane
