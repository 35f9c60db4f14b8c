/*
 * Tests how lives are lost, restored and made infinite, above all while the game is closed or
 * paused or the clock is changed. The fixture sets the time per life and puts the player past the
 * tutorial. Open then creates a LivesManager, which works on the count and the time stamp in the
 * player's profile, so a test has to set these first. Time moves in three ways: Run plays frames,
 * SimulateSleep lets time pass without them, and MoveWallClock only changes the clock's setting.
 */
#include "engine/core/ScopedPause.h"
#include "engine/scene/World.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/interfaces/LiveEvents.h"
#include "game/interfaces/SeasonPass.h"
#include "game/lives/LivesManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;

class LivesTest : public kit::PlayerTest {
protected:
    LivesTest() {
        // Half an hour for each life, on which the numbers in these tests are based.
        kit::Edit(configs.miscellaneousConfigs).LiveGenerationTime = 1800;
        player.UpdateFtueStageProgress(1000);
    }
    void Open() {
        SceneObject::Create("LivesManager").Add<LivesManager>();
        RunFrame();
    }
    // Starts the game with a countdown that began `stampedAgo`, while the game was closed.
    void Open(int lives, std::optional<Ticks> stampedAgo) {
        player.Lives.LivesCount = lives;
        if (stampedAgo) player.Lives.LivesTimeStamp = Clock::UtcNow() - *stampedAgo;
        Open();
    }
};

TEST_F(LivesTest, LivesAreRestoredForTheTimeTheGameWasClosed) {
    // From 2 lives, 130 minutes are enough for 4 more, but the count stops at 5. From 1 life, 100
    // minutes give 3 and leave 10 minutes over, so 20 minutes remain, less the 1.2 seconds that
    // the test runs. The lowest int gains 4 and must not overflow.
    struct {
        int lives;
        std::optional<Ticks> stampedAgo;
        int livesAfter;
        const char* countdown;
    } const cases[] = {
        {2, 130min, 5, ""},       {1, 100min, 4, "19m 58s"},  // 10 minutes count towards the next life
        {4, 10min, 4, "19m 58s"}, {-2147483647 - 1, 130min, -2147483644, "19m 58s"},
        {0, std::nullopt, 5, ""},  // no countdown in the profile
        {5, std::nullopt, 5, ""},
    };
    for (const auto& [lives, stampedAgo, livesAfter, countdown] : cases) {
        Open(lives, stampedAgo);
        Run(1.2);
        EXPECT_EQ(Lives().LivesCount(), livesAfter);
        EXPECT_EQ(Lives().LivesTimeLeft(), countdown) << lives;
        // The profile has a time stamp only while a life is missing.
        EXPECT_EQ(player.Lives.LivesTimeStamp.Get().has_value(), livesAfter < 5);
        World::Clear();
        Restart();
        // The player's data outlives the restart, and a case without a countdown would inherit
        // this one.
        player.Lives.LivesTimeStamp = std::nullopt;
    }
}

TEST_F(LivesTest, LivesAreRestoredAsSoonAsThePlayerReturns) {
    Open(0, 0min);
    World::SendPaused(true);
    Clock::SimulateSleep(70min);
    World::SendPaused(false);
    // No frame has run since the pause, so the lives must be restored by its end alone. 70 minutes
    // are worth two.
    EXPECT_EQ(Lives().LivesCount(), 2);
}

TEST_F(LivesTest, NewInfiniteLivesStartNowIfTheOldOnesHaveExpired) {
    for (int given = 0; given < 2; ++given) {
        player.AddInfinteLives(3600);
        // The second gift comes four hours after the first has run out. It counts from now and
        // isn't added to the old end.
        EXPECT_EQ(player.Lives.Infinite.End(), Clock::UtcNow() + 1h);
        Clock::SimulateSleep(5h);  // without a check in between
    }
}

TEST_F(LivesTest, LivesAreRestoredAfterTheClockWasYearsAhead) {
    Clock::MoveWallClock(24h * 3650);
    Open(5, std::nullopt);
    // The countdown starts about ten years ahead, so its time stamp lies far in the future once
    // the clock is set back.
    Lives().DeductLife();
    Clock::MoveWallClock(-24h * 3650);
    Run(2);
    EXPECT_NEAR(Lives().LivesTimeLeftInSecs(), 1800, 3);
    // Restart several times, because players don't keep the game open for half an hour.
    for (int visit = 0; visit < 4; ++visit) {
        Run(2);
        Restart();
        // Four visits add 40 minutes, and a life takes 30, so the countdown has to continue across
        // restarts.
        Clock::MoveWallClock(10min);
        Open();
    }
    Run(2);
    EXPECT_EQ(Lives().LivesCount(), 5);
}

TEST_F(LivesTest, LivesAreRestoredOneByOneWhilePlaying) {
    Open();
    int updates = 0;
    Lives().LivesUIUpdate.Add(&Lives(), [&] { ++updates; });
    Lives().DeductLife();
    Run(10);
    Lives().DeductLife();
    EXPECT_EQ(Lives().LivesCount(), 3);
    // Losing a second life doesn't restart the countdown, of which 10 seconds have passed.
    EXPECT_NEAR(Lives().LivesTimeLeftInSecs(), 1790, 0.1);
    EXPECT_GE(updates, 11);

    {
        // During a pause no life is added, even though its countdown has run out.
        const ScopedPause ad;
        Clock::MoveWallClock(1790s);
        Run(5);
        EXPECT_EQ(Lives().LivesCount(), 3);
    }
    Run(3);
    EXPECT_EQ(Lives().LivesCount(), 4);
    // The next countdown starts where the last one ended, not when the pause did. The 5 and 3
    // seconds played since then leave 1792 of 1800.
    EXPECT_NEAR(Lives().LivesTimeLeftInSecs(), 1792, 1.1);

    Lives().CompleteLives();
    EXPECT_EQ(Lives().LivesTimeLeft(), "");
    updates = 0;
    Lives().CompleteLives();
    // With all lives present nothing changes, so the listeners aren't called.
    EXPECT_EQ(updates, 0);
    Lives().AddSingleLife();
    // A single added life may exceed the maximum of 5.
    EXPECT_EQ(Lives().LivesCount(), 6);
}

TEST_F(LivesTest, CountdownRunsOnlyWhileALifeIsMissing) {
    Open();
    Lives().DeductLife();
    Lives().AddSingleLife();  // for winning the level
    Clock::MoveWallClock(60min);
    Lives().DeductLife();
    Run(3);
    EXPECT_EQ(Lives().LivesCount(), 4) << "the lost life must not be restored at once";

    player.Lives.LivesCount = 7;  // friends have sent some
    // The three losses lead from 7 to 6, 5 and 4. Only the last one goes below the maximum and
    // starts the countdown, so the hour before it doesn't count.
    Lives().DeductLife();
    Clock::MoveWallClock(60min);
    Lives().DeductLife();
    Lives().DeductLife();
    Run(3);
    EXPECT_EQ(Lives().LivesCount(), 4);
    EXPECT_NEAR(Lives().LivesTimeLeftInSecs(), 1800, 4);
}

TEST_F(LivesTest, AddedLifeSurvivesAKill) {
    Open(3, 0min);
    Lives().AddSingleLife();
    // A killed game can't save at its end, so the life must have been stored when it was added.
    Restart(true);
    EXPECT_EQ(player.Lives.LivesCount, 4);
}

TEST_F(LivesTest, InfiniteLivesExpireWhileTheGameIsClosed) {
    Open(3, 10min);
    Lives().AddInfinityLives(3600);
    Clock::SimulateSleep(50min);
    Lives().AddInfinityLives(3600);
    // 10 minutes were left of the first hour, and the second is added to them.
    EXPECT_EQ(Lives().InfiniteTimeLeft(), "1h 10m");
    EXPECT_EQ(Lives().LivesTimeLeft(), "");
    EXPECT_TRUE(Lives().IsInfiniteActive());
    Restart();
    // The stored duration is the sum of both gifts, not the time that is left.
    EXPECT_EQ(player.Lives.InfiniteDuration, 7200);

    Clock::SimulateSleep(70min);
    Open();
    EXPECT_FALSE(Lives().IsInfiniteActive());
    Run(3);
    EXPECT_EQ(player.Lives.InfiniteDuration, 0);
    EXPECT_EQ(Lives().LivesCount(), 5);  // other lives are restored during that time, too
}

// The end doesn't depend on a frame, a popup or a restart.
TEST_F(LivesTest, InfiniteLivesEndOnTimeEvenIfTheClockIsChanged) {
    Open(0, 0min);
    Lives().AddInfinityLives(3600);
    Clock::SimulateSleep(1h);
    EXPECT_FALSE(Lives().IsInfiniteActive());
    Lives().AddInfinityLives(3600);
    EXPECT_TRUE(Lives().IsInfiniteActive());

    // Moving the clock isn't time that has passed. The infinite lives stay until the hour of sleep
    // below.
    Clock::MoveWallClock(24h);
    Run(1.1);
    EXPECT_NE(Lives().InfiniteTimeLeft(), "") << "the clock is wrong";
    Clock::SimulateSleep(1h);
    Run(1.1);
    EXPECT_FALSE(Lives().IsInfiniteActive());
    Clock::MoveWallClock(-24h);
    Run(1.1);
    EXPECT_FALSE(Lives().IsInfiniteActive()) << "the lives have already expired while the game was running";
}

TEST_F(LivesTest, LivesDoNotChangeDuringTheTutorial) {
    // Undoes the progress that the fixture has made, before the manager is created.
    Store().DeleteKey("IsFtueCompleted");
    player.UpdateFtueStageProgress(0);
    Open();
    Lives().DeductLife();
    Lives().AddSingleLife();
    EXPECT_EQ(Lives().LivesCount(), 5);
}

TEST_F(LivesTest, PremiumPassRaisesTheMaximum) {
    struct Pass : SeasonPass {
        bool isPaid = false;
        Pass() { Register(); }
        bool IsPremiumPassActivated() override { return isPaid; }
    } pass;
    // A paid pass raises the maximum to 8 but doesn't lower a higher published one: 5 becomes 8,
    // and 10 stays 10.
    for (const auto& [published, paid, most] : {std::tuple(5, false, 5), {5, true, 8}, {6, false, 6}, {10, true, 10}}) {
        pass.isPaid = paid;
        kit::Edit(configs.miscellaneousConfigs).MaxLives = published;
        EXPECT_EQ(LivesManager::MaxLives(), most);
        player.AddAllLives();
        EXPECT_EQ(player.Lives.LivesCount, most);
    }
}

TEST_F(LivesTest, GiftIsClaimedOnceEvenIfTheListIsReloaded) {
    Open(3, 0min);
    Lives().LoadLivesInventory({{"a", "Ann", {}}, {"b", "Bob", {}}});
    int claimed = 0;
    struct FakeTeam : Team {
        // Holds the answers back, so that the test can give them late, in another order or twice.
        std::vector<std::function<void(bool)>> answers;
        FakeTeam() { Register(); }
        void ClaimLife(const LivesInvertoryItemInfo&, std::function<void(bool)> answer) override {
            answers.push_back(std::move(answer));
        }
    } team;
    const auto& answers = team.answers;
    // Only two of these four calls reach the team: "c" isn't in the inventory, and "a" is already
    // being claimed the second time.
    Lives().DeleteInventoryItem("c", [&] { ++claimed; });
    Lives().DeleteInventoryItem("a", [&] { ++claimed; });
    Lives().DeleteInventoryItem("a", [&] { ++claimed; });
    Lives().DeleteInventoryItem("b", [&] { ++claimed; });
    ASSERT_EQ(answers.size(), 2u);
    // A refused claim doesn't count, and "b" can be claimed again below.
    answers[1](false);
    Lives().LoadLivesInventory({{"b", "Bob", {}}});
    // "a" is no longer in the reloaded list, but its claim was under way and still counts, once.
    answers[0](true);
    answers[0](true);
    EXPECT_EQ(claimed, 1);
    EXPECT_EQ(Lives().InventoryLivesCount, 1);
    Lives().DeleteInventoryItem("b", [&] { ++claimed; });
    // The refresh drops the claim that is still open, so its answer has no effect.
    Lives().OnRefreshData();
    answers[2](true);
    EXPECT_EQ(claimed, 1);
}

}  // namespace
}  // namespace brisklane
