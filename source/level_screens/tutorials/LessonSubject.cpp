/*
 * Turns the names in a lesson's text into cells of a level, and picks the swap that shows them
 * best. FindSubject gathers the cells from the squares and from the features that the level lists
 * by place. FindMoveFor takes such cells and a board, plays each allowed swap on a copy, and
 * scores it by how many of the cells its matches reach. The caller's board stays as it is.
 */
#include "level_screens/tutorials/LessonSubject.h"

#include <boost/describe/enum_to_string.hpp>
#include <sstream>

#include "board/LevelManager.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/matching/Matches.h"
#include "board/matching/Swaps.h"

namespace brisklane {

namespace {

constexpr Coord neighbours[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};

template <class Kind>
bool IsCalled(Kind kind, const std::string& name) {
    return name == boost::describe::enum_to_string(kind, "");
}

// Whether what a single cell is or holds has this name.
bool IsCalled(const Square& square, const std::string& name) {
    // A square that is none never counts, even if its type has the name that is looked for.
    if (square.IsNone()) return false;
    const Item* item = square.item.Get();
    return IsCalled(square.Type(), name) ||
           (item && (IsCalled(item->currentType, name) || (item->siInst && IsCalled(item->siInst->type, name))));
}

// What the level's text lists by its places.
std::vector<Coord> FindFeature(const LevelManager& level, const std::string& name) {
    // The names exclude each other, so at most one branch adds places. An unknown name gives an
    // empty list, not an error.
    std::vector<Coord> places;
    if (name == "Conveyor")
        for (const ConveyorText& belt : ReadConveyors(level.LC.strConveyors, level.LC.maxCols, level.LC.maxRows))
            for (const ConveyorPart& part : belt.parts) places.push_back(part.at);
    if (name == "PartitionSet")
        for (const PartitionText& wall : level.partitionTexts) places.insert(places.end(), {wall.first, wall.second});
    // A visible portal adds both its ends; a hidden one adds neither, so the lesson can't point at
    // it.
    if (name == "Portals")
        for (const PortalText& portal : level.portalTexts)
            if (!portal.hidden) places.insert(places.end(), {portal.in, portal.out});
    if (name == "PlusNIndices")
        for (const Item* item : level.GetItems())
            if (item->plusNVal > 0) places.push_back({item->square->col, item->square->row});
    if (name == "Collectors")
        for (const Square* square : level.collectorSquares) places.push_back({square->col, square->row});
    return places;
}

bool IsAnyOf(const std::vector<Cell>& cells, Cell cell) { return std::ranges::count(cells, cell) > 0; }

// Counts the subject cells that a match affects. A cell with a plain piece must be matched itself;
// an empty cell or one with another kind of piece counts when one of its four neighbours is
// matched. A cell that is listed twice in `subject` counts twice.
int CountReached(const BoardData& board, const std::vector<Cell>& subject, const std::vector<Cell>& matched) {
    return static_cast<int>(std::ranges::count_if(subject, [&](Cell cell) {
        const PieceData* piece = board.Piece(cell);
        if (piece && piece->type == ItemsTypes::NONE) return IsAnyOf(matched, cell);
        return std::ranges::any_of(neighbours,
                                   [&](Coord way) { return IsAnyOf(matched, board.Next(cell, way.col, way.row)); });
    }));
}

// Where the subject is after the swap: what is on a piece goes with it.
std::vector<Cell> AfterSwap(const BoardData& board, std::vector<Cell> subject, Cell from, Cell to) {
    // For example, with a swap of cells 5 and 6 and a plus-N piece on 5, the subject {5, 9}
    // becomes {6, 9}. Without such a piece the subject is the place itself, so 5 stays 5.
    for (Cell& cell : subject)
        if (const PieceData* piece = board.Piece(cell); piece && piece->hasPlusN)
            cell = cell == from ? to : cell == to ? from : cell;
    return subject;
}

// The cells that match after the swap; none when no three pieces come together.
std::vector<Cell> MatchedBy(BoardData board, Cell from, Cell to) {
    // `board` is passed by value, so this swap doesn't reach the caller's board.
    std::swap(board[from].piece, board[to].piece);
    std::vector<Cell> matched;
    for (const Combine& combine : GetCombine(board))
        matched.insert(matched.end(), combine.cells.begin(), combine.cells.end());
    return matched;
}

}  // namespace

std::vector<Cell> FindSubject(LevelManager& level, const std::string& names) {
    std::vector<Cell> cells;
    std::istringstream words(names);
    for (std::string name; words >> name;) {
        // A name can fit a square and a feature, so both searches run for each word. Cells come in
        // the order of the words, and repeated ones are kept.
        for (const Square* square : level.GetSquaresArray())
            if (IsCalled(*square, name)) cells.push_back(square->cell);
        for (const Coord at : FindFeature(level, name))
            if (const Square* square = level.GetSquare(at.col, at.row)) cells.push_back(square->cell);
    }
    return cells;
}

std::optional<LessonMove> FindMoveFor(const BoardData& board, const std::vector<Cell>& subject) {
    std::optional<LessonMove> best;
    int most = 0;
    // Looking only one column and one row ahead is enough to meet each pair of neighbours once.
    for (Cell from = 0; from < board.Count(); ++from)
        for (const Coord way : {Coord{1, 0}, Coord{0, 1}}) {
            const Cell to = board.Next(from, way.col, way.row);
            const auto isPlain = [&board](Cell cell) {
                const PieceData* piece = board.Piece(cell);
                return piece && piece->type == ItemsTypes::NONE && board[cell].type != SquareTypes::WIREBLOCK;
            };
            if (!isPlain(from) || !isPlain(to) || !board.CanItemMove(from, to) || !TestSwap(board, from, to).accepted)
                continue;
            std::vector<Cell> matched = MatchedBy(board, from, to);
            // CountReached gets the board from before the swap. That works because both swapped
            // pieces are plain, so its test of piece types gives the same answer for either order.
            const int reached = CountReached(board, AfterSwap(board, subject, from, to), matched);
            // Since `most` starts at 0, a swap that reaches nothing is never returned. Ties keep
            // the earlier swap: with counts 2, 3 and 3, the second one wins.
            if (reached <= most) continue;
            most = reached;
            best = {from, to, std::move(matched)};
        }
    return best;
}

}  // namespace brisklane
