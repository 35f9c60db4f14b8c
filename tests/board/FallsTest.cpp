/*
 * Checks how pieces settle: straight falls, diagonal falls, walls, portals and newly created
 * pieces. Boards are drawn as text, with the cells numbered row by row from the top left.
 * ComputeFallPaths moves the pieces on the board it is given and returns the falls with their
 * steps, so a test can compare both the final drawing and the timing. The last tests settle random
 * boards and look for cover above a cell.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "board/cascade/Falls.h"
#include "engine/core/Random.h"
#include "tests/board/BoardDrawing.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

// Takes the board by value, so the caller's board keeps its unsettled state and can be mirrored
// afterwards.
std::vector<std::string> Settled(BoardData board, bool leftToRight = false) {
    EXPECT_FALSE(ComputeFallPaths(board, leftToRight).stuck);
    return Show(board);
}

// Swaps left and right.
BoardData Mirrored(const BoardData& board) {
    BoardData mirrored = board;
    for (Cell cell = 0; cell < board.Count(); ++cell) {
        const Coord at = board.Place(cell);
        CellData& target = mirrored[board.At(board.cols - 1 - at.col, at.row)];
        target = board[cell];
        // A cell stores only its left wall, so the left wall of the mirrored cell is the right
        // wall of the old one, which belongs to the next cell. This must follow the copy above,
        // which would overwrite it. Portal cell numbers are copied unchanged, so this suits only
        // boards without portals.
        target.wallLeft = at.col + 1 < board.cols && board[cell + 1].wallLeft;
    }
    return mirrored;
}

std::vector<int> StepIds(const Fall& fall) {
    std::vector<int> ids;
    for (const FallStep& step : fall.steps) ids.push_back(step.stepId);
    return ids;
}

TEST(Falls, ColumnFallsTogetherAndIsRefilledFromTheTop) {
    BoardData board = Draw({"A", "B", " ", " "});
    board[0].canGenNewItem = true;
    bool leftToRight = false;
    const FallComputation falls = ComputeFallPaths(board, leftToRight);
    EXPECT_THAT(Show(board), ElementsAre("*", "*", "A", "B"));
    ASSERT_EQ(falls.falls.size(), 4u);
    // The lower piece comes first in the list. A moves in the same steps as B, without waiting for
    // B to land.
    EXPECT_EQ(falls.falls[0].from, 1);
    EXPECT_EQ(falls.falls[1].from, 0);
    EXPECT_THAT(StepIds(falls.falls[1]), ElementsAre(0, 1));
    // New pieces enter in the same step in which their cell becomes free.
    EXPECT_TRUE(falls.falls[2].created);
    EXPECT_THAT(StepIds(falls.falls[2]), ElementsAre(0, 1));
    EXPECT_THAT(StepIds(falls.falls[3]), ElementsAre(1));
}

TEST(Falls, PiecesFallDiagonallyOnlyIfNoneCanComeFromAbove) {
    EXPECT_THAT(Settled(Draw({"AX", "B "})), ElementsAre(" X", "BA"));
    EXPECT_THAT(Settled(Draw({"AC", "B "})), ElementsAre("A ", "BC"));
    // A cell where pieces enter also counts as a piece above.
    BoardData board = Draw({"A ", "B "});
    board[1].canGenNewItem = true;
    EXPECT_THAT(Settled(board), ElementsAre("A*", "B*"));
}

TEST(Falls, DiagonalFallsFromOneCellAlternate) {
    BoardData board = Draw({"XAX", " B "});
    // Each call can change the preferred side stored on the board, so the order of these calls
    // matters. With both sides free the answers go left (3), right (5), left (3), and the right
    // side is preferred next.
    EXPECT_EQ(CheckIfCanFall(board, 1), 3);
    EXPECT_EQ(CheckIfCanFall(board, 1), 5);
    EXPECT_EQ(CheckIfCanFall(board, 1), 3);
    // If the preferred side is full, the piece falls to the other side, but the preference stays the same.
    board[5].piece = MakePiece();
    EXPECT_EQ(CheckIfCanFall(board, 1), 3);
    EXPECT_EQ(CheckIfCanFall(board, 1), 3);
}

TEST(Falls, WallsAndCagesStopTheFall) {
    struct Case {
        const char* what;
        void (*change)(BoardData&);
        std::vector<std::string> settled;
    };
    // A is in cell 0 and the diagonal target is cell 4. There are two ways round the corner,
    // through cell 1 and through cell 3, and the piece falls if one of them is open. A wall closes
    // the way it lies on, and an undestroyable cell 3 closes the lower way, but the X in cell 1
    // closes nothing. With walls above cells 3 and 4, for example, each way meets one wall and A
    // stays.
    const Case cases[] = {
        {"free", [](BoardData&) {}, {" X ", "A  "}},
        {"wall below", [](BoardData& board) { board[3].wallTop = true; }, {" X ", " A "}},
        {"wire", [](BoardData& board) { board[0].type = SquareTypes::WIREBLOCK; }, {"AX ", "   "}},
        {"blocked below, open to the right",
         [](BoardData& board) { board[3].type = SquareTypes::UNDESTROYABLE; },
         {" X ", " A "}},
        {"blocked below, wall on the right",
         [](BoardData& board) {
             board[3].type = SquareTypes::UNDESTROYABLE;
             board[1].wallLeft = true;
         },
         {"AX ", "   "}},
        {"blocked below, walls on two sides of the target",
         [](BoardData& board) {
             board[3].type = SquareTypes::UNDESTROYABLE;
             board[4].wallLeft = board[4].wallTop = true;
         },
         {"AX ", "   "}},
        {"walls on two sides of the piece",
         [](BoardData& board) { board[1].wallLeft = board[3].wallTop = true; },
         {"AX ", "   "}},
        {"wall below both columns",
         [](BoardData& board) { board[3].wallTop = board[4].wallTop = true; },
         {"AX ", "   "}},
        {"wall between the columns",
         [](BoardData& board) {
             // This piece keeps A from falling straight down, so only the diagonal is tested.
             board[3].piece = MakePiece();
             board[1].wallLeft = board[4].wallLeft = true;
         },
         {"AX ", "*  "}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        BoardData board = Draw({"AX ", "   "});
        test.change(board);
        EXPECT_EQ(Settled(board), test.settled);
        std::vector<std::string> mirrored = test.settled;
        for (std::string& row : mirrored) std::ranges::reverse(row);
        // The same rules must hold towards the left, so each case runs again with the sides
        // swapped.
        EXPECT_EQ(Settled(Mirrored(board)), mirrored);
    }
}

TEST(Falls, PieceFallsPastAWallOnlyThroughItsPortal) {
    BoardData board = Draw({"A ", "  "});
    board[2].wallTop = true;
    // A portal is stored at both ends: the entry cell holds the number of its exit, and the exit
    // cell that of its entry.
    board[0].portalExit = 1;
    board[1].portalEntry = 0;
    bool leftToRight = false;
    const FallComputation falls = ComputeFallPaths(board, leftToRight);
    EXPECT_THAT(Show(board), ElementsAre("  ", " A"));
    ASSERT_EQ(falls.falls.size(), 1u);
    EXPECT_TRUE(falls.falls[0].steps[0].throughPortal);
    EXPECT_FALSE(falls.falls[0].steps[1].throughPortal);
}

TEST(Falls, PieceWaitsAtAPortalWithAnOccupiedExit) {
    BoardData board = Draw({"AX", " B"});
    board[0].portalExit = 3;
    board[3].portalEntry = 0;
    // Cell 2 below A is free, but a piece at a portal doesn't fall past it.
    EXPECT_THAT(Settled(board), ElementsAre("AX", " B"));
}

TEST(Falls, LoopOfPortalsIsReportedAsStuck) {
    // A falls to cell 1, returns through the portal to cell 0 and falls again without end.
    BoardData board = Draw({"A", " "});
    board[1].portalExit = 0;
    board[0].portalEntry = 1;
    bool leftToRight = false;
    EXPECT_TRUE(ComputeFallPaths(board, leftToRight).stuck);
    // Above cell 2 is cell 0, which is fed by the portal from cell 2. The search upwards must
    // notice this circle and end without a piece.
    BoardData empty = Draw({" X", " A"});
    empty[2].portalExit = 0;
    empty[0].portalEntry = 2;
    EXPECT_FALSE(FallPossibleFromAboveSq(empty, 2));
}

TEST(Falls, AnyBoardSettlesWithoutLosingPieces) {
    // The seed is fixed, so a failing round can be repeated.
    engine::Random random(5);
    for (int round = 0; round < 2000; ++round) {
        BoardData board(random.Range(1, 12), random.Range(1, 12));
        constexpr SquareTypes kinds[] = {SquareTypes::EMPTY,     SquareTypes::EMPTY,      SquareTypes::EMPTY,
                                         SquareTypes::EMPTY,     SquareTypes::BLOCK,      SquareTypes::NONE,
                                         SquareTypes::WIREBLOCK, SquareTypes::SOLIDBLOCK, SquareTypes::UNDESTROYABLE};
        // A balance: placed and created pieces are added, and those found after the fall are taken
        // off. A rest above 0 means lost pieces, one below 0 means duplicates.
        int pieces = 0;
        for (Cell cell = 0; cell < board.Count(); ++cell) {
            // The upper bound of Range is excluded, so 9 fits the nine entries and four in nine
            // cells are plain.
            board[cell].type = kinds[random.Range(0, 9)];
            board[cell].wallTop = random.Range(0, 8) == 0;
            board[cell].wallLeft = random.Range(0, 8) == 0;
            board[cell].canGenNewItem = cell < board.cols;
            if (!board.CanGoInto(cell) || random.Range(0, 3) == 0) continue;
            board[cell].piece = MakePiece();
            ++pieces;
        }
        const Cell in = random.Range(0, board.Count());
        const Cell out = random.Range(0, board.Count());
        board[in].portalExit = out;
        board[out].portalEntry = in;

        bool leftToRight = false;
        const FallComputation falls = ComputeFallPaths(board, leftToRight);
        pieces += static_cast<int>(std::ranges::count(falls.falls, true, &Fall::created));
        for (Cell cell = 0; cell < board.Count(); ++cell) {
            if (!board[cell].piece) continue;
            --pieces;
            EXPECT_TRUE(board.CanGoInto(cell));
            EXPECT_TRUE(falls.stuck || GetFallTarget(board, cell) == noCell);
        }
        EXPECT_EQ(pieces, 0);
        // Pieces can only move forever if the portal doesn't lead downwards.
        EXPECT_TRUE(!falls.stuck || board.Place(out).row <= board.Place(in).row);
        // Ends the test at the first bad board instead of reporting the rounds after it too.
        ASSERT_FALSE(HasFailure());
    }
}

TEST(Falls, SolidCellsAndWallsCoverTheCellsBelow) {
    // Cell 6 has only a piece and a # above it, and neither covers it. Cell 7 is covered by the X
    // two rows up, so the search goes on past an empty cell. For cell 8 the wall on top of cell 5
    // is enough.
    BoardData board = Draw({"#X#", "A A", "B B"});
    EXPECT_FALSE(HasSolidOrPartitionAbove(board, 6));
    EXPECT_TRUE(HasSolidOrPartitionAbove(board, 7));
    board[5].wallTop = true;
    EXPECT_TRUE(HasSolidOrPartitionAbove(board, 8));
}

}  // namespace
}  // namespace brisklane
