/*
 * Checks that a league's level list follows only from its configuration and its seed. The first
 * two tests pin the random numbers and run GetLevelData on small patterns built by hand. The
 * LeagueDocument tests then use the fixture's leagueConfig: they compare its ranges with the stage
 * files, break it on purpose, and look for repeated stages over several seeds.
 */
#include <fstream>
#include <gmock/gmock.h>
#include <set>

#include "social/league/LeagueConfig.h"
#include "social/league/LeagueLevels.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/ProjectRoot.h"

using namespace brisklane;

namespace {

// Each call starts a new generator, so equal arguments must give equal lists.
std::vector<int> Draw(std::int32_t seed, int count, int times) {
    SeededRandom random(seed);
    std::vector<int> drawn;
    for (; times > 0; --times) drawn.push_back(random.Next(count));
    return drawn;
}

// Each cell is a difficulty from 0 (VeryEasyLevels) to 4 (VeryHardLevels). The cells are repeated
// until the row has at least 100 of them, and all four rows are the same.
LeagueConfig Patterns(const std::vector<int>& cells) {
    LeagueConfig config{.VeryEasyLevels = {5, 5},
                        .EasyLevels = {10, 12},
                        .MediumLevels = {20, 29},
                        .HardLevels = {30, 39},
                        .VeryHardLevels = {40, 49}};
    std::vector<int> row;
    while (row.size() < 100) row.insert(row.end(), cells.begin(), cells.end());
    config.FirstSet.assign(4, row);
    return config;
}

class LeagueDocument : public kit::PlayerTest {};

}  // namespace

// Running leagues depend on exactly these numbers.
TEST(SeededRandom, NumbersNeverChange) {
    EXPECT_THAT(Draw(0, 100, 10), testing::ElementsAre(72, 81, 76, 55, 20, 55, 90, 44, 97, 27));
    // The sign of a seed is ignored. The smallest 32-bit integer has no positive counterpart,
    // which is why the extreme seeds are tried below.
    EXPECT_EQ(Draw(-7, 1000, 50), Draw(7, 1000, 50));
    EXPECT_NE(Draw(8, 1000, 50), Draw(7, 1000, 50));
    for (const std::int32_t seed : {std::numeric_limits<std::int32_t>::min(), std::numeric_limits<std::int32_t>::max()})
        EXPECT_THAT(Draw(seed, 10, 200), testing::Each(testing::AllOf(testing::Ge(0), testing::Lt(10))));
    EXPECT_EQ(SeededRandom(1).Next(0), 0);
}

TEST(LeagueLevels, NoLevelRepeatsBeforeAllWereUsed) {
    // Cell 0 can only give level 5, and cell 7 is no difficulty and gives 0. The three cells with
    // 1 share the levels 10 to 12, so every group of five must contain each of them once.
    const std::vector<int> levels = GetLevelData(Patterns({0, 1, 7, 1, 1}), 42);
    ASSERT_EQ(levels.size(), 2000u);
    for (std::size_t i = 0; i < levels.size(); i += 5) {
        EXPECT_EQ(levels[i], 5);
        EXPECT_EQ(levels[i + 2], 0) << "an unknown difficulty";
        EXPECT_THAT((std::vector{levels[i + 1], levels[i + 3], levels[i + 4]}),
                    testing::UnorderedElementsAre(10, 11, 12));
    }
    EXPECT_NE(GetLevelData(Patterns({2, 3, 4, 2}), 1), GetLevelData(Patterns({2, 3, 4, 2}), 2));
}

TEST_F(LeagueDocument, StagesHaveTheConfiguredDifficulty) {
    const LeagueConfig& config = *leagueConfig;
    const struct {
        LeagueLevelPoolConfig range;
        const char* difficulty;
    } bands[] = {{config.VeryEasyLevels, "VERYEASY"},
                 {config.EasyLevels, "EASY"},
                 {config.MediumLevels, "MEDIUM"},
                 {config.HardLevels, "HARD"},
                 {config.VeryHardLevels, "VERYHARD"}};
    for (const auto& [range, difficulty] : bands)
        for (int stage = range.start; stage <= range.end; ++stage) {
            // A missing file reads as empty text and fails the check for its stage.
            std::ifstream file(kit::ProjectRoot() / "content/stages" / (std::to_string(stage) + ".txt"));
            const std::string text{std::istreambuf_iterator<char>(file), {}};
            // The word before the name keeps EASY from matching a VERYEASY stage.
            EXPECT_THAT(text, testing::HasSubstr("DIFFICULTY " + std::string(difficulty) + "\n")) << "stage " << stage;
        }
    EXPECT_LE(config.Rewards.size(), 25u) << "higher ranks have no ordinal";

    LeagueConfig broken = config;
    // A range that ends before it starts makes the whole list empty, not just the hard levels.
    broken.HardLevels = {7, 6};
    EXPECT_TRUE(GetLevelData(broken, 1).empty());
    EXPECT_TRUE(log.Has("LEAGUE_CONFIG"));
}

// The patterns must contain each difficulty in proportion to its number of stages. Otherwise, the levels of one
// difficulty repeat before all others have been used.
TEST_F(LeagueDocument, NoStageRepeatsBeforeAllWereUsed) {
    // Stages are numbered from 1, so the last number is also their count. It must divide 2000,
    // because the loop below has to land exactly on the end.
    const auto stages = static_cast<std::size_t>(leagueConfig->VeryHardLevels.end);
    for (const std::int32_t seed : {0, 1, 7, 20'261'226}) {
        const std::vector<int> levels = GetLevelData(*leagueConfig, seed);
        ASSERT_EQ(levels.size(), 2000u);
        for (auto round = levels.begin(); round != levels.end(); round += static_cast<std::ptrdiff_t>(stages))
            EXPECT_EQ(std::set(round, round + static_cast<std::ptrdiff_t>(stages)).size(), stages) << "seed " << seed;
        // This also covers the border between two rounds, where the sets above would miss a
        // repeat.
        EXPECT_EQ(std::ranges::adjacent_find(levels), levels.end()) << "seed " << seed;
    }
}
