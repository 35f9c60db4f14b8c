/*
 * Tests how weekly quests follow the days of the week, turn collected items into milestones and
 * keep the rewards a player has earned. A win adds to a pending count, and UpdateCollectedTarget
 * moves that count into the milestones and returns how many it completed. Completed milestones are
 * listed by UnpaidRewards while their quest runs and move to Owed when it ends. Several tests
 * change the clock or the document in between, since neither may lose a reward or pay it twice.
 */
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/WeeklyQuest.h"
#include "progression/LiveEvents.h"
#include "progression/quests/QuestConfigData.h"
#include "progression/quests/QuestManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;

// The tests start on Sunday, 1 March, at four in the morning on the clock of events.
class QuestsTest : public kit::PlayerTest {
protected:
    QuestsTest() {
        const std::vector<QuestMilestoneData> steps{
            {10, {.CoinReward = 1}}, {20, {.CoinReward = 2}}, {30, {.CoinReward = 3}}};
        kit::Edit(questConfig) = {
            .Quests =
                {{.Id = "apples", .ColorIndex = 2, .StartDay = "Saturday", .EndDay = "Monday", .Milestones = steps},
                 {.Id = "propellers",
                  .QuestType = eQuestItemType::POWERUP,
                  .StartDay = "Tuesday",
                  .EndDay = "Thursday",
                  .Milestones = steps}},
            .UnlockLevel = 5};
        player.CurrentMatchThreeLevel = 5;
        SceneObject::Create("LiveEvents").Add<LiveEvents>();
    }
    void Win(int apples) {
        // The key 2 is the ColorIndex of the apples quest, which is why these items count for it.
        MetaIngameDataBridge::Instance().ColorItemsDestroyed = {{2, apples}};
        player.OnLevelComplete();
    }
    std::string Id() { return quests.IsEventValid() ? quests.EventData()->Id : ""; }

    // Bound when the fixture is built. After QuestManager::Reset the tests call Quests() again
    // instead of using this reference.
    QuestManager& quests = Quests();
};

TEST_F(QuestsTest, QuestsRunOnTheirDays) {
    player.CurrentMatchThreeLevel = 4;
    quests.CheckNewQuest();
    EXPECT_EQ(Id(), "");
    player.CurrentMatchThreeLevel = 5;
    quests.CheckNewQuest();
    EXPECT_EQ(Id(), "apples");
    Clock::SimulateSleep(44h - 2s);  // to the last second of Monday
    EXPECT_EQ(Id(), "apples");
    Clock::SimulateSleep(2s);
    EXPECT_EQ(Id(), "propellers");
    Clock::SimulateSleep(72h);
    EXPECT_EQ(Id(), "") << "no quest runs on Friday";
    EXPECT_FALSE(WeeklyQuest::Get().Current());
}

TEST_F(QuestsTest, ItemsFromAWinFillTheMilestonesOnce) {
    player.CurrentMatchThreeLevel = 4;
    Win(8);
    EXPECT_EQ(Id(), "apples");
    EXPECT_EQ(quests.PendingCollectedTarget, 0) << "the level that unlocks quests doesn't count";
    Win(8);
    EXPECT_EQ(WeeklyQuest::Get().Progress()->PendingCollectedTarget, 8);
    EXPECT_EQ(quests.UpdateCollectedTarget(), 0);
    // Each milestone counts from zero: 8 + 25 = 33 passes the targets 10 and 20 and leaves 3
    // towards 30.
    Win(25);
    EXPECT_EQ(quests.UpdateCollectedTarget(), 2);
    EXPECT_EQ(quests.UpdateCollectedTarget(), 0);
    EXPECT_EQ(quests.MilestoneIndex, 2);
    EXPECT_EQ(quests.CollectedTarget, 3);
    EXPECT_EQ(quests.UnpaidRewards().size(), 2u);
    Restart();
    QuestManager::Reset();
    QuestManager& again = Quests();
    again.CheckNewQuest();
    EXPECT_EQ(again.UnpaidRewards().size(), 2u);
    // Marks the first two milestones as paid, so that just the third is unpaid at the end.
    again.RewardCollectedMilestone = again.MilestoneIndex.Get();
    Win(100);
    // 3 + 100 is far more than 30, but the count stops at the last target and the excess is
    // dropped.
    again.PendingCollectedTarget = 100;
    EXPECT_EQ(again.UpdateCollectedTarget(), 1);
    EXPECT_TRUE(again.IsFinished());
    EXPECT_EQ(again.CollectedTarget, 30);
    again.PendingCollectedTarget = 100;
    EXPECT_EQ(again.UpdateCollectedTarget(), 0) << "after the last milestone";
    EXPECT_EQ(again.UnpaidRewards().size(), 1u);
}

TEST_F(QuestsTest, UnpaidRewardsSurviveTheNextQuest) {
    quests.CheckNewQuest();
    Win(12);
    // Three weeks ahead is a Sunday again, so a new run of apples starts from zero. The 12 apples
    // of the first run had passed the target of 10, and its reward moves to Owed.
    Clock::MoveWallClock(24h * 7 * 3);
    quests.CheckNewQuest();
    EXPECT_EQ(Id(), "apples");
    EXPECT_EQ(quests.MilestoneIndex, 0);
    Clock::MoveWallClock(-24h * 7 * 3);
    quests.CheckNewQuest();
    EXPECT_EQ(quests.MilestoneIndex, 1) << "the clock was wrong";
    // The progress comes back with the right clock, but the reward is already in Owed; listing it
    // here as well would pay it twice.
    EXPECT_TRUE(quests.UnpaidRewards().empty());
    EXPECT_EQ(quests.Owed.Take().size(), 1u);
    // The true end, midnight after Monday, is 44 hours away. An end kept from the run three weeks
    // ahead would fail this.
    EXPECT_LT(quests.QuestEndTime() - LocalTime(Clock::UtcNow().time_since_epoch()), Ticks(48h));
}

TEST_F(QuestsTest, RewardsSurviveAChangedDocument) {
    using Change = void (*)(QuestConfigData & document);
    // Rewards worked out from the changed document would differ from the 3 coins earned: one
    // milestone would give 1, and a target of 1000 isn't reached by 35 apples.
    const Change changes[] = {
        [](QuestConfigData& document) { document.Quests.clear(); },
        [](QuestConfigData& document) { document.Quests[0].Milestones.resize(1); },
        [](QuestConfigData& document) {
            document.Quests[0].Milestones = {{1000, {.CoinReward = 50}}};
        },
        [](QuestConfigData& document) { document.UnlockLevel = 1000; },
    };
    const QuestConfigData original = kit::Edit(questConfig);
    // The loop variable has to be a reference, because the message below subtracts addresses to
    // get the index of the change.
    for (const Change& change : changes) {
        kit::Edit(questConfig) = original;
        Quests().CheckNewQuest();
        Win(35);  // completes two milestones
        QuestManager::Reset();
        change(kit::Edit(questConfig));
        Quests().CheckNewQuest();
        // A week later the old run is over but the weekday is the same, so the next change finds
        // apples running again.
        Clock::SimulateSleep(24h * 7);
        Quests().CheckNewQuest();
        int coins = 0;
        for (const UndeliveredReward& owed : Quests().Owed.Take()) coins += owed.Reward.CoinReward;
        EXPECT_EQ(coins, 3) << "change " << &change - changes;
    }
}

TEST_F(QuestsTest, EmptyOrInvalidMilestonesAreHarmless) {
    kit::Edit(questConfig).Quests[0].Milestones.clear();
    quests.CheckNewQuest();
    Win(12);
    EXPECT_EQ(quests.UpdateCollectedTarget(), 0);
    EXPECT_EQ(quests.Milestone(), nullptr);
    // A count of zero already reaches both targets, so one call completes them.
    kit::Edit(questConfig).Quests[0].Milestones = {{-5, {}}, {0, {}}};
    quests.CheckNewQuest();
    EXPECT_EQ(quests.UpdateCollectedTarget(), 2);
    // An index beyond the two milestones must still give a milestone, and no more than two
    // rewards.
    quests.MilestoneIndex = 77;
    EXPECT_TRUE(quests.Milestone());
    EXPECT_EQ(quests.UnpaidRewards().size(), 2u);
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

}  // namespace
}  // namespace brisklane
