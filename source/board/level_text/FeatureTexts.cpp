/*
 * Reads the texts of board features, such as conveyors, walls, portals, hidden objects and
 * collectors, and writes walls and portals into the board. The small readers throw a
 * `FormatException` at the first mistake, and most of the public ones catch it and pass it to
 * `report` with a key that names the text. Problems with the content, such as a wall between
 * distant cells, are reported too, but don't always remove the entry. `SetPartitions` and
 * `SetPortals` therefore check positions again before they write.
 */
#include "board/level_text/FeatureTexts.h"

#include <boost/algorithm/string/predicate.hpp>
#include <fmt/core.h>

#include "board/FindPrefab.h"
#include "board/features/HiddenObjectPrefab.h"
#include "board/level_text/Fields.h"
#include "engine/core/Exception.h"

namespace brisklane {

namespace {

using engine::FormatException;

void Require(bool holds, const char* problem) {
    if (!holds) throw FormatException(problem);
}

// Splits "header | entries".
std::pair<std::string_view, std::string_view> SplitHeader(std::string_view text) {
    const auto parts = Split(text, '|');
    // Only the first two parts are used, so anything after a second "|" is ignored.
    Require(parts.size() > 1, "the \"|\" is missing");
    return {parts[0], Trim(parts[1])};
}

// "(3,4)"
Coord ReadPlace(std::string_view text) { return ReadCoord(Unwrap(Trim(text))); }

// True if `second` lies exactly the given step away from `first`. The order matters: (2,3) and
// (2,4) match the step 0, 1, but (2,4) and (2,3) don't.
bool IsNeighbour(Coord first, Coord second, int colDelta, int rowDelta) {
    return first.col + colDelta == second.col && first.row + rowDelta == second.row;
}

ConveyorPartDir DirectionTo(Coord from, Coord to) { return CoordDeltaToPartDir(to.col - from.col, to.row - from.row); }

// Returns a conveyor without parts if the text has fewer than two cells.
ConveyorText ReadConveyor(std::string_view text, const BoardData& board) {
    const auto [header, chain] = SplitHeader(text);
    const auto tokens = Split(chain, ' ');
    ConveyorText conveyor;
    if (tokens.size() < 2) return conveyor;

    const auto numbers = Split(header, ',');
    Require(numbers.size() > 1, "the \",\" before the \"|\" is missing");
    // Wait for at least one move. Otherwise the conveyor would move all the time, and the board would never settle.
    conveyor.stepAfterMoves = std::max(ReadInt(numbers[0]), 1);
    conveyor.startDelay = ReadFloat(numbers[1]);

    for (std::string_view token : tokens) {
        const Coord at = ReadPlace(token);
        Require(board.Contains(at), "a cell is outside the board");
        const auto takes = [&](const ConveyorPart& part) { return part.at == at; };
        // Each cell can have only one way in and one way out, so a chain must not cross itself.
        Require(std::ranges::none_of(conveyor.parts, takes), "a cell is listed twice");
        conveyor.parts.push_back({.at = at});
    }

    // Treat the chain as a loop while finding the directions.
    auto& parts = conveyor.parts;
    // The modulo joins the ends: the last part points to the first, and the first comes from the
    // last. The cells (0,0) (0,1) (1,1) (1,0) get the directions down, right, up and left.
    for (std::size_t i = 0; i < parts.size(); ++i) {
        parts[i].toNext = DirectionTo(parts[i].at, parts[(i + 1) % parts.size()].at);
        parts[i].fromPrev = DirectionTo(parts[(i + parts.size() - 1) % parts.size()].at, parts[i].at);
    }
    const Coord onward = PartDirToCoordDelta(parts.back().toNext);
    // The chain is a loop only if one step from the last cell in its direction reaches the first.
    // In (0,0) (1,0) (2,0) the last part points left, but one step leads to (1,0), so the chain is
    // open.
    conveyor.looping = IsNeighbour(parts.back().at, parts.front().at, onward.col, onward.row);
    if (!conveyor.looping) {
        // An open chain has nothing before its first part and nothing after its last, so both ends
        // go straight on. In the example with three cells, both directions become right.
        parts.front().fromPrev = parts.front().toNext;
        parts.back().toNext = parts.back().fromPrev;
    }
    return conveyor;
}

// True if the wall is between two neighbouring cells of the board.
bool HasPlace(const PartitionText& wall, const BoardData& board) {
    // The distance in columns plus the distance in rows is 1 only for cells that share a side. A
    // diagonal pair gives 2, and a cell paired with itself gives 0.
    const int away = std::abs(wall.first.col - wall.second.col) + std::abs(wall.first.row - wall.second.row);
    return away == 1 && board.Contains(wall.first) && board.Contains(wall.second);
}

void ReadPartitionSet(std::string_view text, std::vector<PartitionText>& partitions) {
    const auto [header, walls] = SplitHeader(text);
    // Only the number before the first comma counts. Without a comma, `find` returns `npos`, and
    // `substr` then takes the whole header.
    const int breakSteps = ReadInt(header.substr(0, header.find(',')));
    for (std::string_view token : Split(walls, ' ')) {
        const std::string_view coords = Unwrap(Trim(token));
        const auto ends = Split(coords, '-');
        Require(ends.size() > 1, "a wall needs two cells");
        const PartitionText wall{std::string(coords), ReadPlace(ends[0]), ReadPlace(ends[1]), breakSteps};
        Require(breakSteps <= maxPartitionSteps, "a wall takes more hits than there are images for");
        // Walls are compared by their text. The list holds the walls of all sets read so far, so a
        // repetition in a later set is found too.
        Require(std::ranges::find(partitions, wall.coords, &PartitionText::coords) == partitions.end(),
                "a wall is listed twice");
        partitions.push_back(wall);
    }
}

// The third part is optional. A portal is hidden only if that part is "true" in any case, so a
// missing part or another word leaves it visible.
PortalText ReadPortal(std::string_view token) {
    const std::string_view text = Trim(Unwrap(Trim(token)));
    const auto parts = Split(text, '-');
    Require(parts.size() > 1, "a portal needs two ends");
    return {.coords = std::string(text),
            .in = ReadPlace(parts[0]),
            .out = ReadPlace(parts[1]),
            .hidden = parts.size() > 2 && boost::iequals(Trim(parts[2]), "true")};
}

}  // namespace

// Rows are counted from the top, so going up lowers the row. A value outside the enum gives no
// movement.
Coord PartDirToCoordDelta(ConveyorPartDir dir) {
    switch (dir) {
        case ConveyorPartDir::Up:
            return {0, -1};
        case ConveyorPartDir::Down:
            return {0, 1};
        case ConveyorPartDir::Left:
            return {-1, 0};
        case ConveyorPartDir::Right:
            return {1, 0};
    }
    return {};
}

// Only the signs matter, and a difference in columns wins over one in rows: (-3, 2) gives left.
// Without any difference, the result is up.
ConveyorPartDir CoordDeltaToPartDir(int dx, int dy) {
    if (dx != 0) return dx > 0 ? ConveyorPartDir::Right : ConveyorPartDir::Left;
    return dy > 0 ? ConveyorPartDir::Down : ConveyorPartDir::Up;
}

std::vector<ConveyorText> ReadConveyors(std::span<const std::string> texts, int cols, int rows,
                                        const ReportError& report) {
    std::vector<ConveyorText> conveyors;
    for (std::size_t number = 0; number < texts.size(); ++number) {
        // An empty text is skipped but still counted, so the number in the key stays the index in
        // the list.
        if (texts[number].empty()) continue;
        const std::string key = fmt::format("Conveyor {} ", number);
        try {
            ConveyorText conveyor = ReadConveyor(texts[number], BoardData(cols, rows));
            if (conveyor.parts.empty())
                report(key, "a conveyor needs at least two cells");
            else
                conveyors.push_back(std::move(conveyor));
        } catch (const FormatException& error) {
            report(key,
                   fmt::format("Invalid conveyor format: {}. Expected for e.g.: 1, .5 | [0,0] [0,1] [1,1] [1,0]: {}",
                               texts[number], error.what()));
        }
    }
    return conveyors;
}

std::vector<PartitionText> ReadPartitionSets(std::span<const std::string> texts, const BoardData& board,
                                             const ReportError& report) {
    std::vector<PartitionText> partitions;
    for (std::size_t number = 0; number < texts.size(); ++number) {
        if (texts[number].empty()) continue;
        const std::string key = fmt::format("PartitionSet {} ", number);
        // Marks where this set begins. If the set breaks off with an error, the walls read before
        // it stay in the list, and the loop below still checks them.
        const std::size_t before = partitions.size();
        try {
            ReadPartitionSet(texts[number], partitions);
        } catch (const FormatException& error) {
            report(key, fmt::format("Invalid partition set format. Expected for e.g.: 1 | [(0,0)-(0,1)] [..: {}",
                                    error.what()));
        }
        for (const PartitionText& wall : std::span(partitions).subspan(before))
            if (!HasPlace(wall, board))
                report(key, fmt::format("the wall {} is not between two neighbouring cells of the board", wall.coords));
    }
    return partitions;
}

std::vector<PortalText> ReadPortals(std::string_view text, const BoardData& board, const ReportError& report) {
    constexpr const char* key = "Portals";
    std::vector<PortalText> portals;
    // Collects the ends of all portals, entries and exits together. A cell can thus be used only
    // once, even within the same portal.
    std::vector<Coord> ends;
    try {
        for (std::string_view token : Split(Trim(text), ' ')) {
            PortalText portal = ReadPortal(token);
            for (Coord end : {portal.in, portal.out}) {
                Require(std::ranges::find(ends, end) == ends.end(), "a cell belongs to two portals");
                ends.push_back(end);
                // `Contains` has to come first, because the board can be indexed only with a cell
                // that lies on it. A portal that fails this check is reported but stays in the
                // list.
                if (!board.Contains(end) || KindOf(board[board.At(end.col, end.row)].type).blocksFalls)
                    report(key, fmt::format("the portal {} has an end outside the board or in a rock", portal.coords));
            }
            portals.push_back(std::move(portal));
        }
    } catch (const FormatException& error) {
        // One try block covers the whole text, so reading stops at the first malformed portal, and
        // those before it are returned.
        report(key, fmt::format("Invalid portal format: {}. Expected for e.g.: [(0,10)-(1,0)-false] "
                                "[(2,10)-(3,0)-false]: {}",
                                text, error.what()));
    }
    return portals;
}

std::vector<HiddenObjectText> ReadHiddenObjects(std::string_view text, const BoardData& board,
                                                const ReportError& report) {
    constexpr const char* key = "Hidden Objects";
    std::vector<HiddenObjectText> objects;
    text = Trim(text);
    try {
        for (std::string_view token : Split(text, ' ')) {
            const std::vector<int> numbers = ReadInts(Unwrap(token));
            Require(numbers.size() > 2, "expected at least three numbers");
            // The numbers are column, row and prefab index: [1,2,3] puts prefab 3 at column 1, row
            // 2. Further numbers are ignored.
            const HiddenObjectText object{{numbers[0], numbers[1]}, numbers[2]};
            // Unlike a misplaced portal, an object that is unknown or off the board is dropped as
            // well as reported.
            if (FindPrefab(hiddenObjectPrefabs, object.prefabIndx) && board.Contains(object.at))
                objects.push_back(object);
            else
                report(key, fmt::format("the hidden object {} is unknown or outside the board", token));
        }
    } catch (const FormatException& error) {
        report(key, fmt::format("Invalid HiddenObject format: {}. Expected for e.g.: [0,0,0] [0,0,1]: {}", text,
                                error.what()));
    }
    return objects;
}

std::vector<Cell> ReadCollectors(std::string_view text, const BoardData& board, const ReportError& report) {
    std::vector<Cell> collectors;
    for (std::string_view token : Split(text, ' ')) {
        const Coord at = ReadPlace(token);
        const Cell cell = board.At(at.col, at.row);
        // A collector off the board has no cell and can't be added. One on a cell of type `NONE`
        // is reported below but stays in the list.
        if (cell != noCell) collectors.push_back(cell);
        if (cell == noCell || board[cell].type == SquareTypes::NONE)
            report("Collectors", fmt::format("the collector {} is outside the board", token));
    }
    return collectors;
}

void SetPartitions(BoardData& board, std::span<const PartitionText> partitions) {
    for (const PartitionText& wall : partitions) {
        // A wall is stored only in the lower or right one of its two cells, as that cell's top or
        // left side. Trying both orders finds this cell however the wall was written, and at most
        // one of the passes writes anything. Pairs that aren't neighbours match in neither.
        for (bool forwards : {true, false}) {
            const Coord first = forwards ? wall.first : wall.second;
            const Coord second = forwards ? wall.second : wall.first;
            const bool isTop = IsNeighbour(first, second, 0, 1);
            if (!board.Contains(second) || (!isTop && !IsNeighbour(first, second, 1, 0))) continue;
            CellData& cell = board[board.At(second.col, second.row)];
            (isTop ? cell.swapWallTop : cell.swapWallLeft) = true;
            // These flags also depend on the order in the text. (2,3)-(2,4) sets `swapWallTop` and
            // `wallTop` in the cell (2,4), while (2,4)-(2,3) sets only `swapWallTop` there.
            if (forwards) (isTop ? cell.wallTop : cell.wallLeft) = true;
        }
    }
}

void SetPortals(BoardData& board, std::span<const PortalText> portals) {
    for (const PortalText& portal : portals) {
        const Cell in = board.At(portal.in.col, portal.in.row);
        const Cell out = board.At(portal.out.col, portal.out.row);
        // Skips the portal as a whole, so that no cell is left with a link in one direction only.
        if (in == noCell || out == noCell) continue;
        board[in].portalExit = out;
        board[out].portalEntry = in;
    }
}

}  // namespace brisklane
