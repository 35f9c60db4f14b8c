#include <algorithm>
#include <filesystem>
#include <gmock/gmock.h>

#include "board/level_text/LevelConfig.h"
#include "engine/data/Files.h"
#include "tests/kit/ProjectRoot.h"
#include "tests/kit/WorldTest.h"
#include "trial/LevelFaults.h"
#include "trial/Trial.h"

namespace brisklane {
namespace {

std::vector<std::string> ShippedLevels() {
    std::vector<std::string> names;
    for (const char* folder : {"levels", "stages"})
        for (const auto& entry : std::filesystem::directory_iterator(kit::ProjectRoot() / "content" / folder))
            if (entry.path().extension() == ".txt")
                names.push_back(fmt::format("{}/{}", folder, entry.path().stem().string()));
    std::ranges::sort(names);
    return names;
}

class LevelTextsTest : public kit::WorldTest, public testing::WithParamInterface<std::string> {};
INSTANTIATE_TEST_SUITE_P(, LevelTextsTest, testing::ValuesIn(ShippedLevels()), [](const auto& test) {
    std::string name = test.param;
    std::ranges::replace(name, '/', '_');
    return name;
});

TEST_P(LevelTextsTest, PlaysToItsEndWithoutAWarning) {
    const auto text = engine::ReadFile(kit::ProjectRoot() / "content" / (GetParam() + ".txt")).value();
    LevelConfig level;
    level.ProcessGameDataFromString(text, 1);
    EXPECT_THAT(FindLevelFaults(text, NumberOf(GetParam())), testing::IsEmpty());
    EXPECT_LE(level.maxCols, 9);

    for (std::uint32_t seed : {1, 2, 3}) {
        const Trial trial = PlayLevel(text, NumberOf(GetParam()), seed);
        EXPECT_TRUE(trial.ended) << "with seed " << seed;
        EXPECT_TRUE(trial.stars >= 1 || !trial.won) << "with seed " << seed;
    }
    EXPECT_THAT(log.Complaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace brisklane
