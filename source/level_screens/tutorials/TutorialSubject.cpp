/*
 * Reads the text that describes a tutorial step's subject, finds that subject on a level and picks
 * the swap that shows it off. ReadSubject sorts the text into cells, names of things or one
 * object. FindThings turns names into cells of a running level, while ThingsIn works from the
 * level's config alone and tells which names can occur there. Both use the `features` table, so a
 * name added to it is known to both. FindMoveFor starts from cells and tries swaps on copies of
 * the board.
 */
#include "level_screens/tutorials/TutorialSubject.h"

#include <boost/describe/enum_to_string.hpp>
#include <sstream>

#include "board/FindPrefab.h"
#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/goals/GoalKinds.h"
#include "board/matching/Matches.h"
#include "board/matching/Swaps.h"

namespace brisklane {

namespace {

// Steps as column and row. Diagonals are left out, so a match that only touches a cell's corner
// doesn't reach it.
constexpr Coord neighbours[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};

template <class Kind>
bool MatchesName(Kind kind, const std::string& name) {
    // A value without a described name becomes an empty string here, so it can only equal an empty
    // name.
    return name == boost::describe::enum_to_string(kind, "");
}

bool MatchesName(const Square& square, const std::string& name) {
    if (square.IsNone()) return false;
    const Item* item = square.item.Get();
    // One piece can answer to two names: its own type, and the type of its `siInst` if it has one.
    // The square's type counts even when there is no piece.
    return MatchesName(square.Type(), name) ||
           (item && (MatchesName(item->currentType, name) || (item->siInst && MatchesName(item->siInst->type, name))));
}

std::vector<Coord> FindBelts(const LevelManager& level) {
    std::vector<Coord> places;
    for (const ConveyorText& belt : level.LC.conveyors)
        for (const ConveyorPart& part : belt.parts) places.push_back(part.at);
    return places;
}

std::vector<Coord> FindWalls(const LevelManager& level) {
    std::vector<Coord> places;
    for (const PartitionText& wall : level.LC.partitions) places.insert(places.end(), {wall.first, wall.second});
    return places;
}

std::vector<Coord> FindPortals(const LevelManager& level) {
    std::vector<Coord> places;
    for (const PortalText& portal : level.LC.portals)
        if (!portal.hidden) places.insert(places.end(), {portal.in, portal.out});
    return places;
}

std::vector<Coord> FindExtraMoves(const LevelManager& level) {
    std::vector<Coord> places;
    for (const Item* item : level.GetItems())
        if (item->plusNVal > 0) places.push_back({item->square->col, item->square->row});
    return places;
}

std::vector<Coord> FindCollectors(const LevelManager& level) {
    std::vector<Coord> places;
    for (const Square* square : level.collectorSquares) places.push_back({square->col, square->row});
    return places;
}

// Things that a level's text lists by their cells, under their names in the text.
struct Feature {
    std::string_view name;
    // `find` needs a running level and returns cells. `isIn` only needs the config, so ThingsIn
    // can ask before any board exists.
    std::vector<Coord> (*find)(const LevelManager& level);
    bool (*isIn)(const LevelConfig& level);
};
// For PlusNIndices, one index of 0 or more is enough: {-1, 4} counts as present, {-1, -1} only if
// `oneInN` is positive.
constexpr Feature features[] = {
    {"Conveyor", FindBelts, [](const LevelConfig& level) { return !level.conveyors.empty(); }},
    {"PartitionSet", FindWalls, [](const LevelConfig& level) { return !level.partitions.empty(); }},
    {"Portals", FindPortals, [](const LevelConfig& level) { return !level.portals.empty(); }},
    {"PlusNIndices", FindExtraMoves,
     [](const LevelConfig& level) { return level.oneInN > 0 || std::ranges::max(level.plusNIndices) >= 0; }},
    {"Collectors", FindCollectors, [](const LevelConfig& level) { return !level.collectors.empty(); }},
};

bool IsAnyOf(const std::vector<Cell>& cells, Cell cell) { return std::ranges::count(cells, cell) > 0; }

int CountReached(const BoardData& board, const std::vector<Cell>& subject, const std::vector<Cell>& matched) {
    return static_cast<int>(std::ranges::count_if(subject, [&](Cell cell) {
        // A cell without a piece takes the second path, like an obstacle or a special piece. For
        // such a cell at (3,2), a match with (4,2) reaches it, but one with only (4,3) doesn't.
        const PieceData* piece = board.Piece(cell);
        if (piece && piece->currentType == ItemsTypes::NONE) return IsAnyOf(matched, cell);
        return std::ranges::any_of(neighbours,
                                   [&](Coord way) { return IsAnyOf(matched, board.Next(cell, way.col, way.row)); });
    }));
}

// Returns the subject's cells after the swap. Extra moves stay with their piece.
std::vector<Cell> AfterSwap(const BoardData& board, std::vector<Cell> subject, Cell from, Cell to) {
    // The board is still the one before the swap. If `from` is 5 and `to` is 6, a piece with extra
    // moves at 5 is looked for at 6, and one at 6 is looked for at 5. All other cells stay as they
    // are.
    for (Cell& cell : subject)
        if (const PieceData* piece = board.Piece(cell); piece && piece->plusNVal > 0)
            cell = cell == from ? to : cell == to ? from : cell;
    return subject;
}

// The board is passed by value, so the swap is only tried on a copy. A cell that belongs to two
// combinations is listed twice, which doesn't matter to IsAnyOf.
std::vector<Cell> MatchedBy(BoardData board, Cell from, Cell to) {
    std::swap(board[from].piece, board[to].piece);
    std::vector<Cell> matched;
    for (const Combine& combine : GetCombine(board))
        matched.insert(matched.end(), combine.cells.begin(), combine.cells.end());
    return matched;
}

}  // namespace

TutorialSubject ReadSubject(const std::string& text) {
    TutorialSubject subject;
    std::istringstream words(text);
    std::string word;
    words >> word;
    if (word.starts_with('(')) {
        // Each bracket gets its own attempt, so a malformed group is skipped and the next one is
        // still read. In "(3,2) (4,2)" the attempts start at 0 and 6 and give two cells.
        for (auto begin = text.find('('); begin != text.npos; begin = text.find('(', begin + 1))
            if (Coord at; std::sscanf(text.c_str() + begin, "( %d , %d )", &at.col, &at.row) == 2)
                subject.cells.push_back(at);
    } else if (word == "things") {
        while (words >> word) subject.things.push_back(word);
    } else {
        // Takes the whole text instead of the first word, so that names with spaces survive. An
        // empty text also ends here.
        subject.object = text;
    }
    return subject;
}

std::vector<Cell> FindThings(const LevelManager& level, const std::vector<std::string>& things) {
    std::vector<Cell> cells;
    for (const std::string& name : things) {
        // Every name is tried on the squares and then in the table. A cell that fits two names is
        // returned twice, and CountReached would count it twice.
        for (const Square* square : level.GetSquaresArray())
            if (MatchesName(*square, name)) cells.push_back(square->cell);
        const auto feature = std::ranges::find(features, name, &Feature::name);
        if (feature == std::end(features)) continue;
        for (const Coord at : feature->find(level))
            if (const Square* square = level.GetSquare(at.col, at.row)) cells.push_back(square->cell);
    }
    return cells;
}

std::set<std::string> ThingsIn(const LevelConfig& level) {
    std::set<std::string> names;
    const auto add = [&names](auto... kinds) { (names.insert(boost::describe::enum_to_string(kinds, "")), ...); };
    // `becomes` is included because that block can appear later, although the level doesn't start
    // with it.
    for (const SquareBlocks& square : level.levelSquares)
        add(square.block, square.obstacle, KindOf(square.block).becomes);
    for (const SpecialItemConfig& special : level.specialItemConfigs) add(ItemsTypes::SPECIAL, special.kind);
    for (const ItemEditor& item : level.levelItems)
        if (item.type == ItemsTypes::SPECIAL) add(item.type, FindPrefab(SpecialItemPrefabs(), item.color)->type);
    // Generators release what the goals need.
    for (const SpecialItemPrefab& special : SpecialItemPrefabs())
        if (level.FindTarget(KindOf(special.type).goal)) add(ItemsTypes::SPECIAL, special.type);
    for (const PowerupKind& powerup : powerupKinds) add(powerup.type);
    if (std::ranges::any_of(level.targets, IsIngredientTarget, &TargetData::type)) add(ItemsTypes::INGREDIENT);
    for (const Feature& feature : features)
        if (feature.isIn(level)) names.emplace(feature.name);
    return names;
}

bool CanSwap(const BoardData& board, Coord from, Coord to) {
    const Cell first = board.At(from.col, from.row), second = board.At(to.col, to.row);
    // Only direct neighbours pass: (3,2) and (4,2) have distance 1, (3,2) and (4,3) have 2. The
    // pieces are checked before the swap is tested.
    return std::abs(from.col - to.col) + std::abs(from.row - to.row) == 1 && board.Piece(first) &&
           board.Piece(second) && board.CanItemMove(first, second) && TestSwap(board, first, second).accepted;
}

std::optional<TutorialMove> FindMoveFor(const BoardData& board, const std::vector<Cell>& subject) {
    std::optional<TutorialMove> best;
    int most = 0;
    // Two directions are enough, because the opposite ones are covered when the loop gets to the
    // other cell of the pair.
    for (Cell from = 0; from < board.Count(); ++from)
        for (const Coord way : {Coord{1, 0}, Coord{0, 1}}) {
            const Cell to = board.Next(from, way.col, way.row);
            const auto isPlain = [&board](Cell cell) {
                const PieceData* piece = board.Piece(cell);
                return piece && piece->currentType == ItemsTypes::NONE && board[cell].type != SquareTypes::WIREBLOCK;
            };
            if (!isPlain(from) || !isPlain(to) || !board.CanItemMove(from, to) || !TestSwap(board, from, to).accepted)
                continue;
            std::vector<Cell> matched = MatchedBy(board, from, to);
            const int reached = CountReached(board, AfterSwap(board, subject, from, to), matched);
            // Only a higher count replaces the best move, so the first of equals wins: with counts
            // 1, 3, 3 the second swap is kept. As `most` starts at 0, an empty subject gives
            // `nullopt`.
            if (reached <= most) continue;
            most = reached;
            best = {from, to, std::move(matched)};
        }
    return best;
}

}  // namespace brisklane
