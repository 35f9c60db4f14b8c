#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/level_text/FeatureTexts.h"
#include "engine/core/Log.h"

namespace brisklane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

// Keeps the first words of every error that is logged.
struct LoggedErrors {
    std::vector<std::string> lines;
    std::function<void()> stop = engine::AddDiagnosticSink([this](const engine::LogLine& line) {
        if (line.severity == engine::Severity::Error) lines.push_back(line.text);
    });
    ~LoggedErrors() { stop(); }
};

TEST(FeatureTexts, ConveyorKnowsItsDirectionsAndWhetherItCloses) {
    using enum ConveyorPartDir;
    const std::vector<std::string> texts = {"2, .5 | [0,0] [0,1] [1,1] [1,0]", "", "1,0 | [0,2] [1,2] [2,2]",
                                            "1,0 | [0,0]"};
    const auto conveyors = ReadConveyors(texts, 3, 3);
    ASSERT_EQ(conveyors.size(), 2u);
    EXPECT_TRUE(conveyors[0].looping);
    EXPECT_EQ(conveyors[0].startDelay, 0.5f);
    EXPECT_THAT(conveyors[0].parts, ElementsAre(ConveyorPart{{0, 0}, Left, Down}, ConveyorPart{{0, 1}, Down, Right},
                                                ConveyorPart{{1, 1}, Right, Up}, ConveyorPart{{1, 0}, Up, Left}));
    EXPECT_FALSE(conveyors[1].looping);
    EXPECT_EQ(conveyors[1].parts.front().fromPrev, Right);
    EXPECT_EQ(conveyors[1].parts.back().toNext, Right);
}

TEST(FeatureTexts, BrokenConveyorsAreDroppedAndEndlessOnesSlowedDown) {
    LoggedErrors errors;
    const std::vector<std::string> broken = {"1,0 [0,0] [1,0]",        "1 | [0,0] [1,0]",   "x,0 | [0,0] [1,0]",
                                             "1,0 | [0,0] [1]",        "1,0 | [0,0] [0,0]", "1,0 | [0,0]  [1,0]",
                                             "1,0 | [0,0] [0,1] [0,9]"};
    EXPECT_THAT(ReadConveyors(broken, 3, 3), IsEmpty());
    EXPECT_EQ(errors.lines.size(), 2 * broken.size());
    EXPECT_THAT(errors.lines[0], StartsWith("Invalid conveyor format: 1,0 [0,0] [1,0]. Expected for e.g.: 1, .5 |"));

    // It would be due for ever.
    const std::vector<std::string> endless = {"0,0 | [0,0] [1,0]"};
    EXPECT_EQ(ReadConveyors(endless, 3, 3)[0].stepAfterMoves, 1);
}

TEST(FeatureTexts, WallStopsFallsOnlyWhenWrittenFromAboveOrTheLeft) {
    LoggedErrors errors;
    const std::vector<std::string> sets = {"1,7 | [(0,0)-(0,1)] [(1,1)-(1,0)] [(1,1)-(2,1)]  [(0,0)-(1,0)]",
                                           "9 | [(0,1)-(1,1)]", "0 | [(0,1)-(0,2)]"};
    const auto partitions = ReadPartitionSets(sets, 3);
    ASSERT_EQ(partitions.size(), 4u);
    EXPECT_EQ(errors.lines.size(), 4u);
    EXPECT_EQ(partitions[3].breakSteps, 0);

    BoardData board(3, 3);
    SetPartitions(board, partitions);
    EXPECT_TRUE(board[3].wallTop);
    EXPECT_FALSE(board[4].wallTop);
    EXPECT_TRUE(board[5].wallLeft);
    EXPECT_FALSE(board.CanItemMove(1, 4));
    EXPECT_FALSE(board.CanItemMove(5, 4));
    EXPECT_TRUE(board.CanItemMove(0, 1));
}

TEST(FeatureTexts, PortalsEndAtTheFirstBrokenOne) {
    LoggedErrors errors;
    const auto portals = ReadPortals("[(0,0)-(0,2)] [(1,0)-(1,2)-TRUE] [(0,2)-(2,0)-yes] [(2,1)-(2,2)]");
    ASSERT_EQ(portals.size(), 2u);
    EXPECT_FALSE(portals[0].hidden);
    EXPECT_TRUE(portals[1].hidden);
    EXPECT_EQ(portals[1].coords, "(1,0)-(1,2)-TRUE");
    EXPECT_THAT(errors.lines[0], StartsWith("Invalid portal format: [(0,0)-(0,2)] "));
}

TEST(FeatureTexts, HiddenObjectsAndCollectors) {
    LoggedErrors errors;
    EXPECT_EQ(ReadHiddenObjects("[0,0,0]  [1,0,0]").size(), 1u);
    EXPECT_THAT(errors.lines[0], StartsWith("Invalid HiddenObject format: [0,0,0]  [1,0,0]. Expected"));
    EXPECT_THAT(ReadHiddenObjects(" "), IsEmpty());
    EXPECT_THAT(ReadCollectors("[0,2] [7,2] [2,2]", BoardData(3, 3)), ElementsAre(6, 8));
}

}  // namespace
}  // namespace brisklane
