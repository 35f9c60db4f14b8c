/*
 * Grants rewards and checks what reaches the player's profile. A restart that simulates a kill
 * shows whether a reward was saved at once, and a reward with invalid entries shows which items
 * are left out.
 */
#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/records/BoostersList.h"
#include "game/rewards/GrantReward.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using RewardsTest = kit::PlayerTest;

TEST_F(RewardsTest, GrantedRewardSurvivesAKill) {
    // The amounts are compared with those before the grant, so the test doesn't depend on what a
    // new player owns.
    const int coins = player.CoinsCount, supplies = player.SuppliesCount;
    const int shovels = player.BoosterQuantity(BoostType::Shovel);
    GrantReward({.CoinReward = 50,
                 .Boosters = {{BoostType::Shovel, 2}, {BoostType::ClearRowLR, 1}},
                 .InfiniteBoosters = {{BoostType::Rainbow, 900}},
                 .SuppliesReward = 3,
                 .InfiniteLivesDuration = 1800});
    Restart(/*killed=*/true);
    EXPECT_EQ(player.CoinsCount, coins + 50);
    EXPECT_EQ(player.SuppliesCount, supplies + 3);
    EXPECT_EQ(player.BoosterQuantity(BoostType::Shovel), shovels + 2);
    EXPECT_TRUE(InfiniteBoosterManager::IsActive(BoostType::Rainbow));
    EXPECT_EQ(player.Lives.InfiniteDuration, 1800);

    // The profile saves itself after several changes, so also grant a small reward.
    GrantReward({.CoinReward = 5});
    Restart(/*killed=*/true);
    EXPECT_EQ(player.CoinsCount, coins + 50 + 5);
}

TEST_F(RewardsTest, InvalidItemsAreSkipped) {
    const GenericRewardData reward{.CoinReward = -5,
                                   .Boosters = {{BoostType::Drill, 1}, {BoostType::Shovel, 0}, {BoostType::Hand, 2}},
                                   .InfiniteBoosters = {{BoostType::Drill, 60}},
                                   .SuppliesReward = 1};
    const std::vector<RewardItem> items = RewardItems(reward);
    // The negative coins, the zero shovels and both entries for the drill are dropped, which
    // leaves the two hands and the supplies, in this order.
    ASSERT_EQ(items.size(), 2u);
    EXPECT_EQ(items[0].Booster, BoostType::Hand);
    EXPECT_EQ(items[1].Kind, RewardKind::Supplies);
    const int coins = player.CoinsCount;
    GrantReward(reward);
    // The negative amount must not take coins away from the player.
    EXPECT_EQ(player.CoinsCount, coins);
    EXPECT_FALSE(InfiniteBoosterManager::IsActive(BoostType::Drill));
}

}  // namespace
}  // namespace brisklane
