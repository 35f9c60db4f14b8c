/*
 * Checks the readers that turn the feature lines of a level text into conveyors, walls, portals,
 * hidden objects and collectors. Each test passes text and a board size, then compares the parsed
 * values with the errors collected by an ErrorList. The readers drop what they can't use and
 * report it, and they keep the valid entries, so one bad line doesn't cost the whole level.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/level_text/FeatureTexts.h"

namespace brisklane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

struct ErrorList {
    std::vector<std::string> reported;
    // The function holds the address of its own ErrorList, so a copy of the struct would still
    // report into the original.
    const ReportError report = [this](std::string_view key, const std::string& error) {
        reported.push_back(std::string(key) + "/" + error);
    };
};

TEST(FeatureTexts, ConveyorKnowsItsDirectionsAndWhetherItIsALoop) {
    using enum ConveyorPartDir;
    // The first belt is a loop because its last cell lies next to its first, so (0,0) is entered
    // by moving left from (1,0). The empty text and the belt with a single cell are left out,
    // which leaves two of four.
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

TEST(FeatureTexts, InvalidConveyorsAreLeftOutAndEndlessOnesSlowedDown) {
    ErrorList errors;
    // One fault per text: no bar, no delay, no number, half a cell, a repeated cell, two spaces
    // between cells, and a cell outside the board of 3 by 3.
    const std::vector<std::string> broken = {"1,0 [0,0] [1,0]",        "1 | [0,0] [1,0]",   "x,0 | [0,0] [1,0]",
                                             "1,0 | [0,0] [1]",        "1,0 | [0,0] [0,0]", "1,0 | [0,0]  [1,0]",
                                             "1,0 | [0,0] [0,1] [0,9]"};
    EXPECT_THAT(ReadConveyors(broken, 3, 3, errors.report), IsEmpty());
    EXPECT_EQ(errors.reported.size(), broken.size());
    EXPECT_EQ(errors.reported[6],
              "Conveyor 6 /Invalid conveyor format: 1,0 | [0,0] [0,1] [0,9]. Expected for e.g.: 1, .5 | [0,0] [0,1] "
              "[1,1] [1,0]: a cell is outside the board");

    // It would move all the time, so it is changed to a step after each move.
    const std::vector<std::string> endless = {"0,0 | [0,0] [1,0]"};
    EXPECT_EQ(ReadConveyors(endless, 3, 3)[0].stepAfterMoves, 1);
}

TEST(FeatureTexts, WallStopsFallsOnlyIfItsFirstCellIsAboveOrLeft) {
    ErrorList errors;
    // Five of the seven walls are kept. The one after the double space is not among them, so cells
    // 0 and 1 stay connected below.
    const std::vector<std::string> sets = {"1,7 | [(0,0)-(0,1)] [(1,1)-(1,0)] [(1,1)-(2,1)]  [(0,0)-(1,0)]",
                                           "9 | [(0,1)-(1,1)]", "0 | [(0,1)-(0,2)] [(0,2)-(0,3)]"};
    BoardData board(3, 3);
    const auto partitions = ReadPartitionSets(sets, board, errors.report);
    ASSERT_EQ(partitions.size(), 5u);
    EXPECT_THAT(errors.reported,
                ElementsAre(StartsWith("PartitionSet 0 /Invalid partition set format. Expected for e.g.:"),
                            StartsWith("PartitionSet 1 /Invalid"),
                            "PartitionSet 2 /the wall (0,2)-(0,3) is not between two neighbouring cells of the "
                            "board"));
    EXPECT_EQ(partitions[3].breakSteps, 0);

    SetPartitions(board, partitions);
    EXPECT_TRUE(board[3].wallTop);
    // This wall was given with its lower cell first, so it doesn't stop falls, though it still
    // stops moves between cells 1 and 4.
    EXPECT_FALSE(board[4].wallTop);
    EXPECT_TRUE(board[5].wallLeft);
    EXPECT_FALSE(board.CanItemMove(1, 4));
    EXPECT_FALSE(board.CanItemMove(5, 4));
    EXPECT_TRUE(board.CanItemMove(0, 1));
}

TEST(FeatureTexts, PortalsAreReadUpToTheFirstInvalidOne) {
    ErrorList errors;
    const auto portals =
        ReadPortals("[(0,0)-(0,2)] [(1,0)-(1,2)-TRUE] [(0,2)-(2,0)-yes] [(2,1)-(2,2)]", BoardData(3, 3), errors.report);
    // The third portal has a flag other than TRUE. The fourth is valid but comes after it, so it
    // isn't read either.
    ASSERT_EQ(portals.size(), 2u);
    EXPECT_FALSE(portals[0].hidden);
    EXPECT_TRUE(portals[1].hidden);
    EXPECT_EQ(portals[1].coords, "(1,0)-(1,2)-TRUE");
    EXPECT_THAT(errors.reported, ElementsAre(StartsWith("Portals/Invalid portal format: [(0,0)-(0,2)] ")));
}

TEST(FeatureTexts, HiddenObjectsAndCollectorsOutsideTheBoardAreLeftOut) {
    ErrorList errors;
    EXPECT_EQ(ReadHiddenObjects("[0,0,0]  [1,0,0]", BoardData(3, 3), errors.report).size(), 1u);
    EXPECT_THAT(ReadHiddenObjects(" ", BoardData(3, 3), errors.report), IsEmpty());
    // Here the bad entry is skipped and reading goes on: [0,2] is cell 2 * 3 + 0 = 6 and [2,2] is
    // cell 8.
    EXPECT_THAT(ReadCollectors("[0,2] [7,2] [2,2]", BoardData(3, 3), errors.report), ElementsAre(6, 8));
    // The blank text above adds no error, since having no hidden objects is valid.
    EXPECT_THAT(errors.reported,
                ElementsAre(StartsWith("Hidden Objects/Invalid HiddenObject format: [0,0,0]  [1,0,0]. Expected"),
                            "Collectors/the collector [7,2] is outside the board"));
}

}  // namespace
}  // namespace brisklane
