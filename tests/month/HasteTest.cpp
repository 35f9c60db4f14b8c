#include <gtest/gtest.h>

#include "month/Haste.h"

namespace {

using namespace month;

class Haste : public testing::TestWithParam<GivingMoment> {};
INSTANTIATE_TEST_SUITE_P(, Haste, testing::ValuesIn(GivingMoments()),
                         [](const auto& moment) { return std::to_string(moment.index); });

// The tool `month` plays hundreds.
TEST_P(Haste, BringsNoLessAndNoMore) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "brisklane";
    EXPECT_EQ(CompareHaste(program, GetParam(), 1), "");
}

}  // namespace
