#include <gtest/gtest.h>

#include "month/Haste.h"

namespace {

using namespace month;

// The tool `month` plays hundreds, from all such moments.
TEST(Haste, BringsNoLessAndNoMoreAtTheEndOfAnArea) {
    constexpr int seed = 10;  // presses "New area" as soon as it is there
    EXPECT_EQ(CompareHaste(RewardSteps()[1], seed), "");
}

}  // namespace
