#include <gtest/gtest.h>

#include "month/Haste.h"

namespace {

using namespace month;

// For hundreds of games in all such situations, run `month --hasty`.
TEST(Haste, DoesNotChangeTheRewardsOfAnArea) {
    constexpr int seed = 10;  // taps "New area" as soon as it appears
    EXPECT_EQ(CompareHaste(RewardSituations()[1], seed), "");
}

}  // namespace
