/*
 * Tests the season pass: when a season runs, how tickets complete tiers and fill the piggy bank,
 * and how rewards are paid once. A win leaves tickets pending, UpdateCollectedTarget spends them,
 * and completed tiers wait in the free list, or in the premium list once the pass is paid. What is
 * unclaimed when a season ends moves to Owed. SimulateSleep lets time really pass, while
 * MoveWallClock just sets the clock wrong, so seasons, purchases and the ticket doubler must
 * follow the first and withstand the second.
 */
#include "game/MetaIngameDataBridge.h"
#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/lives/LivesManager.h"
#include "game/rewards/GrantReward.h"
#include "progression/LiveEvents.h"
#include "progression/season_pass/BattlePassConfigData.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/PiggyBank.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;

class SeasonPassTest : public kit::PlayerTest {
protected:
    SeasonPassTest() {
        BattlePassConfigData& config = kit::Edit(corvanePassConfig);
        config.Duration = 7;
        config.UnlockLevel = 3;
        config.BonusTierTarget = 10;
        config.ConversionRate = 5;
        config.BonusCoinsTarget = 120;
        BattlePassData tiers;
        // The target of 0 completes tier 0 as soon as a season starts, so "0" is in the free list
        // from the beginning and tickets go to tier 1 first.
        for (const int target : {0, 5, 5, 5})
            tiers.Data.push_back({.Target = target,
                                  .FreeReward = {.CoinReward = 10, .Boosters = {{BoostType::Rainbow, 1}}},
                                  .PremiumReward = {.CoinReward = 100}});
        // The two sets are equal, so the results don't depend on which one a season uses.
        config.BattlePassData = {tiers, tiers};
        player.CurrentMatchThreeLevel = 3;
        SceneObject::Create("LiveEvents").Add<LiveEvents>();
        Finish(pass.LoadBundle());
    }

    void Win(int tickets) {
        // A won level gives as many tickets as this multiplier, which lets a test choose the
        // number.
        MetaIngameDataBridge::Instance().DifficultyMultipler = tickets;
        player.OnLevelComplete();
    }
    int Coins() const { return player.CoinsCount - UserData::DEF_COINS; }
    static std::vector<std::string> Tiers(const PassTrack& track) { return track.pending.Items(); }
    using List = std::vector<std::string>;

    // Bound when the fixture is built; after BattlePassManager::Reset a test has to fetch the
    // instance again.
    BattlePassManager& pass = BattlePassManager::Instance();
};

TEST_F(SeasonPassTest, SeasonRunsOnceFromTheUnlockLevelToItsEnd) {
    player.CurrentMatchThreeLevel = 2;
    EXPECT_FALSE(pass.CheckActivePass());
    EXPECT_FALSE(pass.IsBattlePassActive());
    player.CurrentMatchThreeLevel = 3;
    // The result stays true while the season hasn't been announced, even after a win. Storing its
    // id in AnnouncedSeason makes it false.
    EXPECT_TRUE(pass.CheckActivePass());
    // The id holds the first day and the length in days, so the season a week later ends in
    // 03_08_7.
    EXPECT_EQ(pass.EventId(), "qzp_2026_03_01_7");
    EXPECT_TRUE(pass.CheckActivePass()) << "untouched";
    Win(1);
    EXPECT_TRUE(pass.CheckActivePass()) << "not announced yet";
    pass.AnnouncedSeason = pass.EventId();
    EXPECT_FALSE(pass.CheckActivePass());
    EXPECT_EQ(pass.IAPProductId(), corvanePassConfig->RestTierIAPAndroid);

    Clock::SimulateSleep(24h * 6);
    EXPECT_EQ(pass.EventId(), "qzp_2026_03_01_7");
    // This is the sixth day of seven. A season that ended early must not start again in its
    // remaining time; the next one begins when the seven days are over.
    pass.EndIn(-1s);
    EXPECT_EQ(pass.EventId(), "") << "ended early";
    EXPECT_FALSE(pass.CheckActivePass());
    EXPECT_FALSE(pass.IsBattlePassActive());
    Clock::SimulateSleep(24h);
    // The country decides the product: without this line the test gets the one for the rest tier,
    // with "US" the one for the top tier.
    player.PlayerCountry = "US";
    EXPECT_TRUE(pass.CheckActivePass());
    EXPECT_EQ(pass.EventId(), "qzp_2026_03_08_7");
    EXPECT_EQ(pass.IAPProductId(), corvanePassConfig->TopTierIAPAndroid);
    EXPECT_EQ(Tiers(pass.free), List{"0"});
}

TEST_F(SeasonPassTest, TicketsCountAfterTheUnlockLevel) {
    player.CurrentMatchThreeLevel = 2;
    // This win brings the player to the unlock level, and the season starts. The ticket of the
    // next win is the first to count.
    Win(1);
    EXPECT_TRUE(pass.CheckActivePass()) << "the pass hasn't been introduced yet";
    Win(1);
    EXPECT_EQ(pass.PendingCollectedTarget, 1);
}

TEST_F(SeasonPassTest, SeasonContinuesAfterARestartAndAWrongClock) {
    // The season starts while the clock is 400 days ahead. If its end were judged by that date
    // alone, it would last far more than a week once the clock is right again.
    Clock::MoveWallClock(24h * 400);
    pass.CheckActivePass();
    Win(7);
    pass.UpdateCollectedTarget();
    Restart();
    Clock::MoveWallClock(-24h * 400);
    BattlePassManager::Reset();
    BattlePassManager& again = BattlePassManager::Instance();
    again.CheckActivePass();
    // 7 tickets complete tier 1 with 5 and leave 2 for tier 2.
    EXPECT_EQ(again.CurrentTierIndex(), 2);
    EXPECT_EQ(again.CollectedTarget(), 2);
    Clock::SimulateSleep(24h * 7);
    EXPECT_TRUE(again.CheckActivePass()) << "the next season has started";
}

TEST_F(SeasonPassTest, PassStaysPaidAfterAPurchaseWithAWrongClock) {
    // The first step leads back to January 1970, the others two months and more than nine years
    // ahead. The purchase is made under the wrong clock and has to hold under the right one.
    for (const auto away : {24h * -20500, 24h * 60, 24h * 3400}) {
        Clock::MoveWallClock(away);
        pass.CheckActivePass();
        pass.ActivatePremiumPass("GPA.1");
        Clock::MoveWallClock(-away);
        pass.CheckActivePass();
        EXPECT_TRUE(pass.IsPremiumPassActivated()) << away / 24h;
        // Besides ending the paid season, the week gives the next round a new, unpaid one.
        Clock::SimulateSleep(24h * 7);
        pass.CheckActivePass();
        EXPECT_FALSE(pass.IsPremiumPassActivated()) << "the next season isn't paid";
    }
}

TEST_F(SeasonPassTest, TicketsCountWhileTheClockIsBehind) {
    pass.CheckActivePass();
    for (int evening = 1; evening <= 2; ++evening) {
        // The clock goes back and forth twice within one season. If either change started a new
        // season, the tiers wouldn't add up over the two evenings.
        Clock::MoveWallClock(-24h * 20500);
        pass.CheckActivePass();
        Win(5);
        pass.UpdateCollectedTarget();
        Clock::MoveWallClock(24h * 20500);
        pass.CheckActivePass();
        EXPECT_EQ(pass.CurrentTierIndex(), 1 + evening);
    }
    EXPECT_EQ(Tiers(pass.free), (List{"0", "1", "2"}));
}

TEST_F(SeasonPassTest, TicketsCompleteTiersAndThenFillTheBank) {
    pass.CheckActivePass();
    // 12 tickets complete tiers 1 and 2 with 5 each and leave 2 for tier 3.
    Win(12);
    EXPECT_EQ(pass.UpdateCollectedTarget(), 2);
    EXPECT_EQ(pass.CurrentTierIndex(), 3);
    EXPECT_EQ(pass.CollectedTarget(), 2);
    EXPECT_EQ(Tiers(pass.free), (List{"0", "1", "2"}));
    EXPECT_EQ(Tiers(pass.premium), List{});
    EXPECT_EQ(pass.UpdateCollectedTarget(), 0) << "tickets count only once";

    // With the 2 left over there are 17 tickets: 5 complete tier 3, 10 fill one bar of the bank
    // and 2 remain. The result counts the tier and the bar, and the bar is worth 10 * 5 = 50
    // coins.
    Win(3 + 12);
    EXPECT_EQ(pass.UpdateCollectedTarget(), 2);
    EXPECT_TRUE(pass.IsBonusTier());
    EXPECT_EQ(pass.BonusPiggyBalance(), 50);
    EXPECT_EQ(pass.CollectedTarget(), 2);
}

TEST(PiggyBank, FillsCorrectlyWithAnyRules) {
    constexpr int most = 2147483647;
    // A bank is written as balance, collected and pending tickets; the rules are tickets per bar,
    // coins per ticket and the most coins it holds. In the second case 4 + 8 = 12 tickets make one
    // bar of 50 coins and leave 2. A full bank drops the remaining tickets, a bar of zero or fewer
    // tickets leaves the bank untouched, and a rate of zero or less uses up tickets without adding
    // coins. The last case has sums and products beyond the range of int.
    struct {
        PiggyBank before;
        PiggyBank::Rules rules;
        int bars;
        PiggyBank after;
    } const cases[] = {
        {{0, 0, 30}, {10, 5, 120}, 3, {120, 0, 0}},   {{0, 4, 8}, {10, 5, 120}, 1, {50, 2, 0}},
        {{120, 9, 30}, {10, 5, 120}, 1, {120, 0, 0}}, {{0, 0, 30}, {0, 5, 120}, 0, {0, 0, 30}},
        {{0, 0, 30}, {-10, 5, 120}, 0, {0, 0, 30}},   {{0, 0, 30}, {10, 0, 120}, 3, {0, 0, 0}},
        {{0, 0, 30}, {10, -5, 120}, 3, {0, 0, 0}},    {{0, most, most}, {1, most, most}, 1, {most, 0, 0}},
    };
    for (const auto& [before, rules, bars, after] : cases) {
        PiggyBank bank = before;
        EXPECT_EQ(bank.Fill(rules), bars);
        EXPECT_EQ(bank.balance, after.balance);
        EXPECT_EQ(bank.collected, after.collected);
        EXPECT_EQ(bank.pending, after.pending);
    }
}

TEST_F(SeasonPassTest, EachTierPaysOnce) {
    // Tier 2 is the last one that 12 tickets complete, not the last in the document. Just the
    // second set is changed, so the test relies on the season using that set.
    GenericRewardData& lastTier = kit::Edit(corvanePassConfig).BattlePassData[1].Data[2].FreeReward;
    lastTier.InfiniteBoosters = {{BoostType::Rainbow, 900}};
    lastTier.InfiniteLivesDuration = 1800;
    const int boosters = player.BoosterQuantity(BoostType::Rainbow);
    pass.CheckActivePass();
    Win(12);
    pass.UpdateCollectedTarget();
    // Tier 3 has been started but not completed, so there is nothing to claim.
    EXPECT_FALSE(pass.Claim(pass.free, 3));
    EXPECT_TRUE(pass.Claim(pass.free, 1));
    EXPECT_FALSE(pass.Claim(pass.free, 1));
    EXPECT_EQ(Coins(), 10);
    // Another document may have fewer tiers.
    pass.free.pending.Add("12");
    EXPECT_FALSE(pass.Claim(pass.free, 12));
    // Tiers are compared as whole entries; a search in the text would find 1 within "12".
    EXPECT_FALSE(pass.IsPending(pass.free, 1)) << "only tier 12 is unclaimed";
    pass.EndIn(-1s);
    EXPECT_FALSE(pass.IsBattlePassActive());
    // Tiers 0 and 2 were unclaimed and arrive as one reward of 20 coins and two boosters, on top
    // of the 10 coins and one booster claimed for tier 1. The unknown tier 12 adds nothing.
    GrantReward(pass.Owed.Take().at(0).Reward);
    EXPECT_EQ(Coins(), 30);
    EXPECT_EQ(player.BoosterQuantity(BoostType::Rainbow), boosters + 3);
    EXPECT_TRUE(InfiniteBoosterManager::IsActive(BoostType::Rainbow));
    EXPECT_EQ(player.Lives.InfiniteDuration, 1800);
    EXPECT_TRUE(pass.Owed.IsEmpty());
}

TEST_F(SeasonPassTest, LatePurchasePaysAllCompletedTiersAndOpensTheBank) {
    pass.CheckActivePass();
    Win(12);
    pass.UpdateCollectedTarget();
    player.Lives.LivesCount = 0;
    pass.ActivatePremiumPass("GPA.1");
    // The same purchase may be reported twice; the second call must not add the tiers again.
    pass.ActivatePremiumPass("GPA.1");
    EXPECT_EQ(Tiers(pass.premium), (List{"1", "2"}));
    // The paid pass fills the lives up to 8, and after the season the limit is back to 5.
    EXPECT_EQ(player.Lives.LivesCount, 8);

    EXPECT_FALSE(pass.TakePiggyBank());
    // 3 tickets complete the last tier and 10 fill one bar, worth 50 coins.
    Win(3 + 10);
    pass.UpdateCollectedTarget();
    EXPECT_EQ(Tiers(pass.premium), (List{"1", "2", "3"}));
    EXPECT_EQ(pass.TakePiggyBank()->Reward.CoinReward, 50);
    EXPECT_FALSE(pass.TakePiggyBank());
    pass.EndIn(-1s);
    EXPECT_FALSE(pass.IsBattlePassActive());
    EXPECT_EQ(LivesManager::MaxLives(), 5);

    Clock::SimulateSleep(24h * 7);
    pass.CheckActivePass();
    Win(15);
    pass.UpdateCollectedTarget();
    pass.ActivatePremiumPass("GPA.2");
    EXPECT_EQ(Tiers(pass.premium), (List{"1", "2", "3"})) << "after the last tier";
}

TEST_F(SeasonPassTest, PaymentCountsForTheSeasonInWhichItArrives) {
    pass.CheckActivePass();
    Win(12);
    // CheckActivePass isn't called after the week, so the purchase itself has to notice that a new
    // season has begun.
    Clock::SimulateSleep(24h * 7);
    pass.ActivatePremiumPass("GPA.1");
    EXPECT_TRUE(pass.IsPremiumPassActivated());
    EXPECT_EQ(pass.EventId(), "qzp_2026_03_08_7");
    EXPECT_EQ(pass.Owed.Take().at(0).Reward.CoinReward, 30) << "no premium rewards for the last season";
    Clock::SimulateSleep(24h * 7);
    EXPECT_FALSE(pass.IsPremiumPassActivated());
}

TEST_F(SeasonPassTest, TicketsCountDoubleForALimitedTime) {
    pass.CheckActivePass();
    kit::Edit(corvanePassConfig).TicketDoublerAdDuration = 600;
    Win(2);
    // Doubles the 2 tickets already pending as well as those of later wins.
    pass.DoubleTickets();
    EXPECT_EQ(pass.PendingCollectedTarget, 4);
    Win(3);
    // Pending tickets are those of the latest win, 3 * 2, and aren't added to the 4 from before.
    EXPECT_EQ(pass.PendingCollectedTarget, 6);
    Store().DeleteKey("BattlePassEndTimeClock");  // the device was restarted during the season
    // The steps add up to 24 hours behind the right time, which the last MoveWallClock below makes
    // up for.
    for (const auto away : {24h * 50, -24h * 50, -24h}) {
        Clock::MoveWallClock(away);
        Win(3);
        EXPECT_EQ(pass.PendingCollectedTarget, 6) << "whatever the clock says";
    }
    Clock::SimulateSleep(600s);
    Win(3);
    EXPECT_EQ(pass.PendingCollectedTarget, 3);
    // By the clock the 600 seconds would now seem unfinished, but a doubler that has run out must
    // not come back.
    Clock::MoveWallClock(-300s);
    EXPECT_FALSE(pass.IsTicketDoublerActivated()) << "the doubler has run out";
    Clock::MoveWallClock(24h + 300s);

    // 30 days is longer than the season, so the doubler has to end with the season and not after
    // its own duration.
    kit::Edit(corvanePassConfig).TicketDoublerAdDuration = 30 * 86400;
    pass.DoubleTickets();
    EXPECT_TRUE(pass.IsTicketDoublerActivated());
    Clock::SimulateSleep(24h * 7);
    Win(3);
    EXPECT_EQ(pass.PendingCollectedTarget, 3) << "no doubler in the next season";
}

TEST_F(SeasonPassTest, RewardsSurviveAChangedDocument) {
    pass.CheckActivePass();
    Win(12);  // completes two tiers
    // The new second tier needs 1000 tickets, so the tiers already completed can't be worked out
    // from this document.
    for (BattlePassData& tiers : kit::Edit(corvanePassConfig).BattlePassData) tiers.Data = {{}, {.Target = 1000}};
    // A second load must not pay the same tiers again: Owed holds one reward of 3 * 10 coins for
    // the free tiers 0 to 2.
    for (int load = 0; load < 2; ++load) {
        configs.AllLoaded();
        EXPECT_TRUE(pass.IsBattlePassActive());
    }
    const std::vector<UndeliveredReward> owed = pass.Owed.Take();
    ASSERT_EQ(owed.size(), 1u);
    EXPECT_EQ(owed[0].Reward.CoinReward, 30);
    EXPECT_EQ(pass.PendingRewardToCollect(), 0);
}

TEST_F(SeasonPassTest, EmptyDocumentIsHarmless) {
    pass.CheckActivePass();
    // The season is already running when its tiers disappear, so each call below has to cope with
    // a tier index that leads nowhere.
    kit::Edit(corvanePassConfig) = {};
    Win(12);
    EXPECT_EQ(pass.UpdateCollectedTarget(), 0);
    EXPECT_EQ(pass.Target(), 0);
    pass.ActivatePremiumPass("GPA.1");
    pass.CheckActivePass();
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

TEST_F(SeasonPassTest, InvalidSavedValuesAreHarmless) {
    for (const char* value : {"-2147483648", "2147483647", "9223372036854775807", "-1", "x", "", ",,7,x"}) {
        // Numbers and lists get the same text, so counters also meet words and lists also meet
        // huge or negative numbers. The manager isn't reset in between and has to cope with values
        // that change while it runs.
        for (const char* key :
             {"IsBattlePassActive", "BattlePassEndTime", "BattlePassDataTargetIndex", "CurrentBattlePassTierIndex",
              "BattlePassCollectedTarget", "BattlePassPendingCollectedTarget", "BonusPiggyBalance",
              "PendingFreeRewardList", "PendingPremiumRewardList", "IsPremiumPassActivated", "TicketDoublerEndTime"})
            Store().SetString(key, value);
        pass.CheckActivePass();
        pass.UpdateCollectedTarget();
        Win(3);
        pass.UpdateCollectedTarget();
        pass.DoubleTickets();
        EXPECT_GE(pass.Target(), 0) << value;
        pass.ActivatePremiumPass("GPA.1");
        pass.TakePiggyBank();
        // Even a saved balance of 2147483647 must come out within the bank's limit of 120 coins.
        EXPECT_LE(pass.BonusPiggyBalance(), 120) << value;
        pass.EndIn(-1s);
        pass.CheckActivePass();
    }
    EXPECT_EQ(log.Errors(), std::vector<std::string>{});
}

}  // namespace
}  // namespace brisklane
