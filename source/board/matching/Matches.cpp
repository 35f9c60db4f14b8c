/*
 * Finds pieces of the same colour that form lines or 2x2 blocks, in two ways. `GetCombine` looks
 * at the whole board: `Detection` compares neighbouring cells, collects runs and blocks as groups,
 * joins groups that share pieces, and then decides which power-up each result forms and where. The
 * other searches go out from one cell through `SquareSearch`, which can also pretend that two
 * pieces were swapped. Both classes keep a reference to the board and serve for a single call, so
 * the board must not change meanwhile.
 */
#include "board/matching/Matches.h"

#include <boost/container/static_vector.hpp>

#include "engine/core/Lists.h"

namespace brisklane {

namespace {

// A line or a block of pieces, or several of them joined.
struct Group {
    std::array<std::uint8_t, maxCells> items;
    int size = 0;
    CellSet members;
    // While runs are collected, these are the latest counts along a row and a column.
    // `UpdateHnVCounts` later replaces them with the largest counts in the group. A vertical line
    // of four has 1 and 4.
    int hCount = 0;
    int vCount = 0;
    Coord latestH{-1, -1};
    Coord latestV{-1, -1};
    ItemsTypes nextType = ItemsTypes::NONE;

    // Leaves `items` uninitialised, to save time.
    Group() {}

    std::span<std::uint8_t> Items() { return {items.data(), static_cast<std::size_t>(size)}; }
    // The size excludes an L of three pieces, which also has two pieces in a row and two in a
    // column.
    bool IsBlock2x2() const { return hCount >= 2 && vCount >= 2 && size > 3; }
    bool IsMatch() const { return hCount > 2 || vCount > 2 || IsBlock2x2(); }
};

class Detection {
public:
    Detection(const BoardData& board, std::span<const DisabledPowerup> disabled) : board(board), disabled(disabled) {
        for (int row = 0, cell = 0; row < board.rows; ++row)
            for (int col = 0; col < board.cols; ++col, ++cell) {
                places[cell] = {col, row};
                const PieceData* piece = board[cell].piece;
                colors[cell] = piece && piece->currentType == ItemsTypes::NONE ? piece->COLOR : notPlain + cell;
                // Column 0 never gets this bit, so the shifts in `Run` can't connect the end of a
                // row with the start of the next one.
                if (col > 0 && colors[cell] == colors[cell - 1]) sameAsLeft[cell] = true;
                if (row > 0 && colors[cell] == colors[cell - board.cols]) sameAsAbove[cell] = true;
            }
    }

    std::vector<Combine> Run(const LastSwap& swap) {
        // A bit stays set if the piece equals the one to its left and the one above it, and the
        // left one also equals the one above itself. Then all four are equal.
        const CellSet blocks = sameAsLeft & sameAsAbove & sameAsAbove << 1;  // their bottom right pieces
        // Check this first, because every move ends with a board without matches.
        if ((blocks | (sameAsLeft & sameAsLeft << 1) | (sameAsAbove & sameAsAbove << board.cols)).none()) return {};
        FindRuns();
        FindBlocks(blocks);
        Merge();

        std::vector<Combine> combines;
        for (Group* group : results) {
            Combine combine{.cells = {group->Items().begin(), group->Items().end()}, .nextType = group->nextType};
            if (group->nextType != ItemsTypes::NONE) PlacePowerup(*group, combine, combines, swap);
            combines.push_back(std::move(combine));
        }
        return combines;
    }

private:
    static constexpr int notPlain = std::numeric_limits<int>::min();  // plus the cell, so that no two of them match

    // Compares the piece with the last item to see in which direction the group grows, so the
    // pieces of a line must come in order. The first piece counts for both directions: a row of
    // three ends with 3 and 1, a column of three with 1 and 3.
    void Add(Group& group, Cell cell) {
        const Coord at = places[cell];
        const Coord last = group.size > 0 ? places[group.items[group.size - 1]] : Coord{-1, -1};
        if (last.col < at.col) {
            group.hCount = group.latestH.row > -1 && group.latestH.row != at.row ? 1 : group.hCount + 1;
            group.latestH = at;
        } else if (last.row < at.row) {
            group.vCount = group.latestV.col > -1 && group.latestV.col != at.col ? 1 : group.vCount + 1;
            group.latestV = at;
        }
        if (group.hCount >= 1 && group.vCount == 0) group.vCount = 1;
        Append(group, cell);
        groupOf[cell] = &group;
    }

    void Append(Group& group, Cell cell) {
        if (group.members[cell]) return;
        group.members[cell] = true;
        group.items[group.size++] = static_cast<std::uint8_t>(cell);
    }

    // Adds all runs of at least `least` pieces among the `count` cells of a line.
    void AddRuns(Cell cell, int step, int count, int least) {
        // Jumps from run to run: for the colours A A A B, the first run has length 3, then B
        // starts one of length 1. Short runs are skipped, but the loop still moves past them.
        for (int length = 1; count > 0; count -= length, cell += length * step) {
            for (length = 1; length < count && colors[cell] == colors[cell + length * step];) ++length;
            if (length < least) continue;
            // Runs in one direction don't overlap, so rows give at most a third as many groups as
            // there are cells, and columns at most half. `maxCells` groups are therefore enough.
            Group& group = groups.emplace_back();
            for (int place = 0; place < length; ++place) Add(group, cell + place * step);
            if (length > 2) candidates.push_back(&group);
        }
    }

    void FindRuns() {
        // Rows come first, so where a row and a column cross, `groupOf` ends up pointing to the
        // column. This is how `MergeOverlapping` discovers the crossing.
        for (int row = 0; row < board.rows; ++row) AddRuns(row * board.cols, 1, board.cols, 3);
        // Include runs of two, because they can be half of a block.
        for (int col = 0; col < board.cols; ++col) AddRuns(col, board.cols, board.rows, 2);
    }

    // Marks the group of a block at once, so that only one of several overlapping blocks is used.
    void FindBlocks(const CellSet& blocks) {
        const ItemsTypes powerup = GetPowerupFallback(disabled, ItemsTypes::PROPELLER);
        for (std::size_t place = blocks._Find_first(); place < blocks.size(); place = blocks._Find_next(place)) {
            const Cell corner = static_cast<Cell>(place);
            const Cell above = corner - board.cols;
            const std::array block{corner, corner - 1, above, above - 1};
            // Each piece of a block is part of a vertical run of at least two, so `FindRuns` has
            // set its entry in `groupOf`.
            if (!std::ranges::all_of(block, [&](Cell cell) { return groupOf[cell]->nextType == ItemsTypes::NONE; }))
                continue;

            Group& group = *groupOf[corner];
            // The order of the block matters. A pair in the right column starts with the counts 1
            // and 2. The piece to the left of the corner becomes the last item, so the one above
            // the corner counts as a step to the right, and the counts become 2 and 2.
            for (Cell cell : block) Add(group, cell);
            group.nextType = powerup;
            engine::AddOnce(candidates, &group);
        }
    }

    // Finds the largest number of pieces in any row and in any column of the group. Sorts the pieces by column, then by
    // row.
    void UpdateHnVCounts(Group& group) const {
        std::array<std::uint8_t, maxCells> inRow{};
        std::array<std::uint8_t, maxCells> inCol{};
        group.hCount = group.vCount = 1;
        for (Cell cell : group.Items()) {
            group.hCount = std::max<int>(group.hCount, ++inRow[places[cell].row]);
            group.vCount = std::max<int>(group.vCount, ++inCol[places[cell].col]);
        }
        // Row numbers are below `maxCells`, so the column decides first. `GetMedian` and
        // `Combine::cells` depend on this order.
        std::ranges::sort(group.Items(), {}, [&](Cell cell) { return places[cell].col * maxCells + places[cell].row; });
    }

    ItemsTypes ChoosePowerup(const Group& group) const {
        const int h = group.hCount;
        const int v = group.vCount;
        // Before fallbacks, a straight line of five gives a RAINBOW. Exactly 5 by 3 gives TNT, but
        // 5 by 4 or 6 by 3 gives a RAINBOW again.
        if (h > 4 || v > 4) {
            const bool tnt = (h == 3 && v == 5) || (h == 5 && v == 3);
            return GetPowerupFallback(disabled, tnt ? ItemsTypes::TNT : ItemsTypes::RAINBOW);
        }
        if (h > 2 && v > 2) return GetPowerupFallback(disabled, ItemsTypes::EXPLOSIVE);
        // The fallback for rockets is applied later, in `PlacePowerup`.
        if (h > 3) return ItemsTypes::VERTICAL_STRIPPED;
        if (v > 3) return ItemsTypes::HORIZONTAL_STRIPPED;
        if (group.IsBlock2x2()) return GetPowerupFallback(disabled, ItemsTypes::PROPELLER);
        return ItemsTypes::NONE;
    }

    bool IsResult(const Group* group) const { return std::ranges::find(results, group) != results.end(); }

    void Merge() {
        // The first pass only joins groups. The second one collects the results, when nothing is left to join.
        MergeOverlapping();
        // For a row that crosses a column, the first pass puts the column into the group of the
        // row. In the second pass the row finds nothing new. The column then meets the larger
        // group, takes in its pieces and becomes the only result.
        results.clear();
        MergeOverlapping();

        for (Group* group : candidates) {
            UpdateHnVCounts(*group);
            // Skips candidates whose pieces already belong to a result. A line that was never
            // joined isn't in `results` yet and gets its power-up here.
            if (IsResult(groupOf[group->items[0]]) || !group->IsMatch()) continue;
            engine::AddOnce(results, group);
            group->nextType = ChoosePowerup(*group);
        }
    }

    void MergeOverlapping() {
        if (candidates.size() == 1) {
            for (Cell cell : candidates[0]->Items()) groupOf[cell] = candidates[0];
            return;
        }
        for (Group* group : candidates) {
            if (!group->IsMatch()) continue;
            // Joining adds pieces and changes their order, so loop over a copy.
            const auto items = group->items;
            const int size = group->size;
            for (int i = 0; i < size; ++i) {
                Group* other = groupOf[items[i]];
                if (other == group || !other->IsMatch()) continue;
                // Prefers the group that is already a result, so that further shapes are added to
                // it instead of starting another result.
                Group* target = !IsResult(group) && IsResult(other) ? other : group;
                Join(*target, target == group ? *other : *group);
            }
        }
    }

    void Join(Group& target, Group& source) {
        if ((source.members & ~target.members).none()) return;
        for (Cell cell : source.Items()) Append(target, cell);
        UpdateHnVCounts(target);
        target.nextType = ChoosePowerup(target);
        engine::AddOnce(results, &target);
        // Redirects the pieces, so that later candidates that touch them meet the joined group.
        for (Cell cell : target.Items()) groupOf[cell] = &target;
    }

    bool Holds(const Group& group, Cell cell, int colDelta, int rowDelta) const {
        const Cell next = board.Next(cell, colDelta, rowDelta);
        return next != noCell && group.members[next];
    }

    Cell GetMedian(Group& group) const {
        const auto items = group.Items();
        Cell median = items[0];
        if (group.hCount == 1 || group.vCount == 1) {
            // The items are sorted, so this is the middle of the line, or the piece after the
            // middle for even counts: index 2 for both four and five pieces.
            median = items[(group.hCount == 1 ? group.vCount : group.hCount) / 2];
        } else {
            // The corner of an L and the centre of a T have neighbours in both directions. In a
            // 2x2 block, the first piece, at the top left, already fits.
            const auto crossing = std::ranges::find_if(items, [&](Cell cell) {
                return (Holds(group, cell, -1, 0) || Holds(group, cell, 1, 0)) &&
                       (Holds(group, cell, 0, -1) || Holds(group, cell, 0, 1));
            });
            if (crossing != items.end()) median = *crossing;
        }
        if (board.CanGoOut(median)) return median;
        const auto free = std::ranges::find_if(items, [&](Cell cell) { return board.CanGoOut(cell); });
        return free == items.end() ? median : *free;
    }

    void PlacePowerup(Group& group, Combine& combine, std::span<const Combine> earlier, const LastSwap& swap) const {
        Cell chosen = GetMedian(group);
        if (swap.draggedExists) {
            // If the dragged piece has the colour of this group, its cell is preferred, otherwise
            // the cell of the piece that it was swapped with. A cell outside the group changes
            // nothing.
            const Cell preferred = swap.draggedColor == colors[chosen] ? swap.dragged : swap.switched;
            if (preferred != noCell && group.members[preferred]) chosen = preferred;
        }
        ItemsTypes pending = board[chosen].piece->nextType;
        for (const Combine& other : earlier)
            if (other.formedOn == chosen) pending = other.formed;
        // An equal rank isn't enough to replace the pending power-up. A rocket is compared by its
        // own rank, before its fallback is applied.
        if (GetItemTypeRank(group.nextType) <= GetItemTypeRank(pending)) return;
        combine.formedOn = chosen;
        combine.formed = GetPowerupFallback(disabled, group.nextType);
    }

    const BoardData& board;
    std::span<const DisabledPowerup> disabled;
    std::array<Coord, maxCells> places;
    // Only plain pieces of the same colour match.
    std::array<int, maxCells> colors;
    // The cells with the same colour as the one to their left, or above them.
    CellSet sameAsLeft, sameAsAbove;
    // Never moves its elements, because pointers to the groups must stay valid.
    boost::container::static_vector<Group, maxCells> groups;
    // The last group to which each piece was added.
    std::array<Group*, maxCells> groupOf;
    std::vector<Group*> candidates;
    std::vector<Group*> results;
};

// A simpler search that starts at one cell and doesn't decide about power-ups.
class SquareSearch {
public:
    using Found = boost::container::static_vector<Cell, 2 * maxCells>;

    SquareSearch(const BoardData& board, bool onlyFalling) : board(board), onlyFalling(onlyFalling) {}
    // Searches the board as if the pieces in these two cells had been swapped.
    SquareSearch(const BoardData& board, Cell first, Cell second)
        : board(board), onlyFalling(false), first(first), second(second) {}

    // Tries the passes in order and stops at the first one with enough pieces. If there is none,
    // the list is empty. The list is a member, so the next call overwrites it.
    const Found& FindAround(Cell start, FindSeparating separating, int matches) {
        found.clear();
        if (!Piece(start)) return found;
        const int color = Piece(start)->COLOR;
        for (const auto pass : {FindSeparating::VERTICAL, FindSeparating::HORIZONTAL, FindSeparating::BLOCK}) {
            if (separating != FindSeparating::NONE && separating != pass) continue;
            Find(start, color, pass);
            for (Cell cell : found) visited[cell] = true;
            if (static_cast<int>(found.size()) >= matches) break;
            found.clear();
        }
        return found;
    }

    // All pieces that any search has found, even in runs that were too short.
    CellSet visited;

private:
    const PieceData* Piece(Cell cell) const {
        return board.Piece(cell == first ? second : cell == second ? first : cell);
    }

    bool MatchesColor(Cell cell, int color) const {
        const PieceData* piece = Piece(cell);
        return piece && !piece->destroying && piece->COLOR == color && piece->currentType == ItemsTypes::NONE &&
               (!onlyFalling || piece->justCreatedItem);
    }

    void Find(Cell start, int color, FindSeparating pass) {
        // The start must pass the same test: a power-up matches nothing, whatever its `COLOR`, and
        // with `onlyFalling` neither does a piece from before the refill.
        if (!MatchesColor(start, color)) return;
        found.push_back(start);
        for (const int side : {-1, 1}) {
            const Coord step = pass == FindSeparating::VERTICAL ? Coord{0, side} : Coord{side, 0};
            if (pass == FindSeparating::BLOCK)
                AddBlockOnSide(start, color, side);
            else
                for (Cell cell = board.Next(start, step.col, step.row); MatchesColor(cell, color);
                     cell = board.Next(cell, step.col, step.row))
                    found.push_back(cell);
        }
    }

    // Adds the other three pieces of a 2x2 block on one side of the cell. Tries the upper block
    // first and adds at most one.
    void AddBlockOnSide(Cell cell, int color, int side) {
        const Cell beside = board.Next(cell, side, 0);
        if (!MatchesColor(beside, color)) return;
        for (int up : {-1, 1}) {
            const Cell straight = board.Next(cell, 0, up);
            const Cell diagonal = board.Next(cell, side, up);
            if (!MatchesColor(straight, color) || !MatchesColor(diagonal, color)) continue;
            found.insert(found.end(), {beside, diagonal, straight});
            return;
        }
    }

    const BoardData& board;
    const bool onlyFalling;
    const Cell first = noCell, second = noCell;
    Found found;
};

}  // namespace

ItemsTypes GetPowerupFallback(std::span<const DisabledPowerup> disabled, ItemsTypes type) {
    // Looks up a single step: the fallback itself isn't checked against the list. A type that
    // isn't listed stays as it is.
    const auto found = std::ranges::find(disabled, type, &DisabledPowerup::powerup);
    return found == disabled.end() ? type : found->fallback;
}

std::vector<Combine> GetCombine(const BoardData& board, std::span<const DisabledPowerup> disabled,
                                const LastSwap& swap) {
    return Detection(board, disabled).Run(swap);
}

std::vector<Cell> FindMatchesAround(const BoardData& board, Cell cell, FindSeparating separating, int matches,
                                    bool onlyFalling) {
    SquareSearch search(board, onlyFalling);
    const auto& found = search.FindAround(cell, separating, matches);
    return {found.begin(), found.end()};
}

int CountMatchesAfterSwap(const BoardData& board, Cell cell, Cell first, Cell second) {
    constexpr int least = 3;
    // A pair gives 0 instead of 2, because `FindAround` empties lists that are too short. The
    // colour is that of the piece that would land in `cell`.
    return static_cast<int>(SquareSearch(board, first, second).FindAround(cell, FindSeparating::NONE, least).size());
}

std::vector<std::vector<Cell>> GetMatches(const BoardData& board, FindSeparating separating, int matches,
                                          bool onlyFalling) {
    SquareSearch search(board, onlyFalling);
    std::vector<std::vector<Cell>> result;
    for (int col = 0; col < board.cols; ++col)
        for (int row = 0; row < board.rows; ++row) {
            const Cell cell = board.At(col, row);
            // A vertical line of three is reported once, because the search from its first piece
            // marks the other two as visited.
            if (!board.Piece(cell) || search.visited[cell]) continue;
            const auto& found = search.FindAround(cell, separating, matches);
            if (static_cast<int>(found.size()) >= matches) result.emplace_back(found.begin(), found.end());
        }
    return result;
}

}  // namespace brisklane
