/*
 * Fits drawn shapes around a new piece and colours the uncoloured pieces in them, so that they
 * form a power-up or a pattern. `CheckLimits` counts what the board holds, `SetupTypesList` turns
 * these counts into the types still allowed, and `TryGen` walks through their templates until one
 * fits. The other pieces of the shape only get their colours reserved through `Specify`, and take
 * them when their own turn comes. After each success, `OnGenerated` updates the counts and the
 * list, so the limits also hold within a refill.
 */
#include "board/new_pieces/PowerupSeeds.h"

#include <boost/describe/enum_to_string.hpp>
#include <fmt/core.h>
#include <map>
#include <numeric>

#include "board/level_text/LevelConfig.h"
#include "board/matching/MoveFinder.h"
#include "board/new_pieces/ColorGenerator.h"
#include "game/utilities/Chance.h"

namespace brisklane {

// A shape to create, as offsets from the new piece.
struct SeedTemplate {
    ItemsTypes type = ItemsTypes::NONE;
    // The first piece of the shape. For a power-up, this is the new piece. For a pattern, it is the piece that the
    // player has to move to the new piece's cell.
    Coord first;
    // Leaves out the piece in `first`, so a shape has one cell more than this list.
    std::vector<Coord> sameColor;
    // Pieces that must not have the shape's colour. Places without a piece don't matter.
    std::vector<Coord> otherColor;
};

namespace {

using enum ItemsTypes;

// Makes a template from a drawing, with one string per row:
//   *       the new piece
//   #       a piece of the same colour
//   @       for a pattern: the piece of this colour that the player has to move to the new piece's cell
//   0 to b  pieces of other colours, in the order in which they get them
//   .       any piece
SeedTemplate Draw(ItemsTypes type, std::initializer_list<std::string_view> rows) {
    // The map is sorted by character, so the numbered cells are added from 0 to 9 and then a to b,
    // wherever they stand in the drawing. An unsorted map would change which random colour each of
    // them gets.
    std::map<char, std::vector<Coord>> places;
    for (int row = 0; std::string_view drawn : rows) {
        for (int col = 0; char sign : drawn) places[sign].push_back({col++, row});
        ++row;
    }
    // Each drawing needs a `*`, because all offsets are measured from it.
    const Coord middle = places['*'].front();
    SeedTemplate seed{.type = type};
    for (auto& [sign, cells] : places)
        for (const Coord cell : cells) {
            // In the first power-up drawing, `*` is in column 2 of row 1. The `1` in column 1 of
            // row 0 gets the offset (-1, -1), and the last `#` in column 4 of row 1 gets (2, 0).
            const Coord offset{cell.col - middle.col, cell.row - middle.row};
            if (sign == '@')
                seed.first = offset;
            else if (sign == '#')
                seed.sameColor.push_back(offset);
            else if (sign != '*' && sign != '.')
                seed.otherColor.push_back(offset);
        }
    return seed;
}

// A row of four makes a `VERTICAL_STRIPPED`, a column of four a `HORIZONTAL_STRIPPED`. The
// numbered cells keep a shape from growing: if 0 in the first drawing had the shape's colour, the
// row would have five pieces. Within a type, the first template that fits is used, so the order
// matters.
const std::vector<SeedTemplate> powerupTemplates = {
    Draw(VERTICAL_STRIPPED, {".1357.", "0#*##9", ".2468."}),
    Draw(VERTICAL_STRIPPED, {".1357.", "0##*#9", ".2468."}),
    Draw(HORIZONTAL_STRIPPED, {".5.", "3#9", "2#8", "1*7", "0#6", ".4."}),
    Draw(HORIZONTAL_STRIPPED, {".5.", "3#9", "2*8", "1#7", "0#6", ".4."}),
    Draw(EXPLOSIVE, {"..0..", "2#*#5", ".3#6.", ".4#7.", "..1.."}),
    Draw(EXPLOSIVE, {"..0..", ".4#7.", ".3#6.", "2#*#5", "..1.."}),
    Draw(EXPLOSIVE, {".4...", "2#68.", "1*##9", "0#57.", ".3..."}),
    Draw(EXPLOSIVE, {"...2.", ".54#8", "0##*1", ".76#9", "...3."}),
    Draw(EXPLOSIVE, {".0...", "4#a..", "3#89.", "2*##7", ".156."}),
    Draw(EXPLOSIVE, {"...7.", "..6#a", ".45#9", "0##*8", ".123."}),
    Draw(EXPLOSIVE, {"210.", "##*7", "43#8", ".5#9", "..6."}),
    Draw(EXPLOSIVE, {".358.", "0*##a", "1#69.", "2#7..", ".4..."}),
    Draw(RAINBOW, {".23456.", "0##*##1", ".789ab."}),
    Draw(RAINBOW, {".0.", "6#7", "5#8", "4*9", "3#a", "2#b", ".1."}),
    Draw(PROPELLER, {".35.", "1##7", "0*#6", ".24."}),
    Draw(PROPELLER, {".35.", "1*#7", "0##6", ".24."}),
    Draw(PROPELLER, {".35.", "1#*7", "0##6", ".24."}),
    Draw(PROPELLER, {".35.", "1##7", "0#*6", ".24."}),
};

// Here `*` is the gap in the shape, and the new piece in it gets another colour. In the first
// drawing, `@` is right above the gap, and moving it down completes a row of four. `UpdateCounts`
// searches the board for the same templates, so a change here also affects the limits.
const std::vector<SeedTemplate> patternTemplates = {
    Draw(VERTICAL_STRIPPED, {"..4...", ".2@68.", "1#*##0", ".3579."}),
    Draw(VERTICAL_STRIPPED, {".2468.", "1#*##0", ".3@79.", "..5..."}),
    Draw(VERTICAL_STRIPPED, {".8135.", "0##*#7", ".92@6.", "...4.."}),
    Draw(VERTICAL_STRIPPED, {"...3..", ".81@5.", "0##*#7", ".9246."}),
    Draw(HORIZONTAL_STRIPPED, {"..0.", ".8#9", ".3#5", "2@*7", ".4#6", "..1."}),
    Draw(HORIZONTAL_STRIPPED, {".0..", "8#9.", "2#6.", "4*@5", "3#7.", ".1.."}),
    Draw(HORIZONTAL_STRIPPED, {"..1.", ".3#5", "2@*7", ".4#6", ".8#9", "..0."}),
    Draw(HORIZONTAL_STRIPPED, {".1..", "2#5.", "4*@7", "3#6.", "8#9.", ".0.."}),
    Draw(EXPLOSIVE, {"..7..", ".2@4.", "1#*#5", ".3#6.", ".8#9.", "..0.."}),
    Draw(EXPLOSIVE, {"..0..", ".8#9.", ".3#5.", "2#*#7", ".4@6.", "..1.."}),
    Draw(EXPLOSIVE, {"..6...", ".2#48.", "1@*##0", ".3#59.", "..7..."}),
    Draw(EXPLOSIVE, {"...3..", ".81#5.", "0##*@6", ".92#7.", "...4.."}),
    Draw(EXPLOSIVE, {"..0...", ".8#9..", ".3#6a.", "2@*##1", ".457b."}),
    Draw(EXPLOSIVE, {"...0..", "..a#b.", ".82#5.", "1##*@7", ".9346."}),
    Draw(EXPLOSIVE, {".8245.", "0##*@7", ".93#6.", "..a#b.", "...1.."}),
    Draw(EXPLOSIVE, {".356a.", "2@*##0", ".4#7b.", ".8#9..", "..1..."}),
    Draw(RAINBOW, {"...6...", ".85@7a.", "0##*##1", ".9234b."}),
    Draw(RAINBOW, {".8567a.", "0##*##1", ".92@4b.", "...3..."}),
    Draw(RAINBOW, {".0..", "8#a.", "2#5.", "3*@7", "4#6.", "9#b.", ".1.."}),
    Draw(RAINBOW, {"..0.", ".8#a", ".3#5", "2@*6", ".4#7", ".9#b", "..1."}),
    Draw(PROPELLER, {"..72.", ".0##3", "4@*#8", ".561."}),
    Draw(PROPELLER, {".561.", "4@*#8", ".0##3", "..72."}),
    Draw(PROPELLER, {".157.", "4#*@8", "3##0.", ".26.."}),
    Draw(PROPELLER, {".25..", "3##0.", "4#*@8", ".167."}),
    Draw(PROPELLER, {".62.", "1##3", "4*#8", "5@0.", ".7.."}),
    Draw(PROPELLER, {".6..", "4@0.", "5*#8", "1##3", ".72."}),
    Draw(PROPELLER, {"..5.", ".1@7", "4#*8", "3##0", ".26."}),
    Draw(PROPELLER, {".25.", "3##0", "4#*7", ".1@8", "..6."}),
};

// TNTs are never created this way.
constexpr std::array seededTypes = {PROPELLER, HORIZONTAL_STRIPPED, VERTICAL_STRIPPED, EXPLOSIVE, RAINBOW};

// The result has one entry for each offset, even where there is no piece, so callers have to check
// for one.
std::vector<Cell> CellsAt(const BoardData& board, Cell cell, std::span<const Coord> places) {
    std::vector<Cell> cells;
    for (Coord place : places) cells.push_back(board.Next(cell, place.col, place.row));
    return cells;
}

// The cell of `first` has to be at index 0, where `TryTemplate` looks for the piece that the
// player moves.
std::vector<Cell> ShapeCells(const BoardData& board, Cell cell, const SeedTemplate& seed) {
    std::vector<Cell> cells = CellsAt(board, cell, seed.sameColor);
    cells.insert(cells.begin(), board.Next(cell, seed.first.col, seed.first.row));
    return cells;
}

// Also false if a cell has no piece. `TryTemplate` relies on this when it uses the pieces of the
// shape without a check.
bool AllPlain(const BoardData& board, std::span<const Cell> cells) {
    return std::ranges::all_of(cells, [&](Cell cell) {
        const PieceData* piece = board.Piece(cell);
        return piece && piece->currentType == NONE;
    });
}

// Reserves a colour. `AutoSpecified` makes `PieceGenerator::ChooseColor` return `specifiedCol`
// before it tries any seeding, and `COLOR` lets later templates see the colour already.
void Specify(PieceData& piece, int color) {
    if (piece.currentType != NONE) return;
    piece.genFrom = GenFrom::AutoSpecified;
    piece.COLOR = piece.specifiedCol = color;
}

}  // namespace

PowerupSeeds::PowerupSeeds(Kind kind, const SeedingLimits& limits, ColorGenerator& colors, engine::Random& random)
    : kind(kind), limits(limits), colors(colors), random(random) {}

int PowerupSeeds::GetMaxPerMove() const { return limits.genMaxPerMove[static_cast<int>(colors.playerSkillLevel)]; }
int PowerupSeeds::GetMaxTotalOnGrid() const { return limits.maxTotalOnGrid[static_cast<int>(colors.playerSkillLevel)]; }
std::string PowerupSeeds::GetPowerupPatternCountsString() const {
    std::string text = "PowerupPatterns | ";
    for (std::size_t type = 0; type < countOnGrid.size(); ++type)
        if (countOnGrid[type] > 0)
            text += fmt::format("{}:{}, ", boost::describe::enum_to_string(static_cast<ItemsTypes>(type), ""),
                                countOnGrid[type]);
    return text;
}

int PowerupSeeds::GetTotalOnGrid() const { return std::accumulate(countOnGrid.begin(), countOnGrid.end(), 0); }

// The limit per move comes first because it needs no search of the board. If it is reached, the
// counts stay as they were.
bool PowerupSeeds::CheckLimits(const BoardData& board) {
    if (generatedInCurrMove >= GetMaxPerMove()) return false;
    UpdateCounts(board);
    return GetTotalOnGrid() < GetMaxTotalOnGrid();
}

void PowerupSeeds::UpdateCounts(const BoardData& board) {
    countOnGrid.fill(0);
    if (kind == Kind::Powerup) {
        for (Cell cell = 0; cell < board.Count(); ++cell)
            if (const PieceData* piece = board.Piece(cell);
                piece && piece->currentType != NONE && IsTypePowerup(piece->currentType))
                ++countOnGrid[static_cast<int>(piece->currentType)];
        return;
    }
    // Patterns are counted only for the types in the last list. All others stay at 0.
    if (orderedTypes.empty()) return;
    const PatternSearch search(board);
    CellSet counted;  // each cell only for the last of its types
    // Goes from `RAINBOW` back to `PROPELLER`, so that a cell found for several types counts for
    // the one that comes last in the list. If `RAINBOW` finds 2 cells and `EXPLOSIVE` finds 3, one
    // of them shared, both count 2.
    for (auto type = orderedTypes.rbegin(); type != orderedTypes.rend(); ++type) {
        const std::size_t earlier = counted.count();
        for (const SeedTemplate& seed : patternTemplates)
            if (seed.type == *type) counted |= search.Find(seed.first, seed.sameColor);
        countOnGrid[static_cast<int>(*type)] = static_cast<int>(counted.count() - earlier);
    }
}

// Relies on up-to-date counts. `orderedTypes` keeps the fixed order that `UpdateCounts` needs,
// while `types` is the shuffled copy for `TryGen`, so that no type is always tried first.
void PowerupSeeds::SetupTypesList() {
    orderedTypes.clear();
    for (ItemsTypes type : seededTypes) {
        const int most = limits.maxUniqueTypeOnGrid[static_cast<int>(type)][static_cast<int>(colors.playerSkillLevel)];
        if (GetTotalOfTypeOnGrid(type) < most) orderedTypes.push_back(type);
    }
    types = orderedTypes;
    Shuffle(random, types);
}

std::optional<int> PowerupSeeds::TryGen(BoardData& board, Cell cell) {
    // A pattern is completed by a swap, so the new piece must be able to leave its cell.
    if (!currFallGen || (kind == Kind::Pattern && !board.CanGoOut(cell))) return std::nullopt;
    for (ItemsTypes type : types)
        for (const SeedTemplate& seed : kind == Kind::Pattern ? patternTemplates : powerupTemplates) {
            if (seed.type != type) continue;
            if (const std::optional<int> color = TryTemplate(board, cell, seed)) {
                // This rebuilds `types` while the loop is still running over it, so the method has
                // to return right afterwards.
                OnGenerated(type);
                return color;
            }
        }
    return std::nullopt;
}

// Makes all checks before it changes a piece, so a template that doesn't fit leaves the board as
// it was. It may still have drawn a random colour.
std::optional<int> PowerupSeeds::TryTemplate(BoardData& board, Cell cell, const SeedTemplate& seed) {
    const bool isPattern = kind == Kind::Pattern;
    const std::vector<Cell> shape = ShapeCells(board, cell, seed);
    const std::vector<Cell> apart = CellsAt(board, cell, seed.otherColor);
    if (!AllPlain(board, shape)) return std::nullopt;

    // Pieces that already have a colour must agree on it. Colours -1, 2, -1, 2 give 2, while 2 and
    // 3 together rule the template out. If all are -1, the colour stays open and is drawn below.
    int color = -1;
    for (Cell at : shape) {
        const int present = board[at].piece->COLOR;
        if (present == -1) continue;
        if (color != -1 && present != color) return std::nullopt;
        color = present;
    }
    const PieceData& piece = *board[cell].piece;
    if (isPattern) {
        if (!board.CanGoOut(shape[0]) || !board.CanItemMove(cell, shape[0])) return std::nullopt;
        // With the shape's colour in the gap, the shape would be complete without a move.
        if (piece.COLOR != -1 && piece.COLOR == color) return std::nullopt;
        // Don't build on a colour that has no weight in this level.
        if (color != -1 && colors.GetColProbBasedOnItemGenConfig(color) == 0) return std::nullopt;
    }
    if (color == -1) color = colors.GetColBasedOnItemGenConfig();
    for (Cell at : apart)
        if (board.Piece(at) && board.Piece(at)->COLOR == color) return std::nullopt;

    for (Cell at : shape)
        if (board[at].piece->COLOR == -1) Specify(*board[at].piece, color);
    // Avoids only the shape's colour, so two of these pieces may get the same one.
    const auto specifyOther = [&](Cell at) {
        if (!board.Piece(at) || board.Piece(at)->COLOR != -1) return;
        ColorSet excluded;
        if (color < maxColors) excluded[color] = true;
        Specify(*board[at].piece, colors.GetColBasedOnItemGenConfig(excluded));
    };
    if (isPattern) specifyOther(cell);
    for (Cell at : apart) specifyOther(at);
    // `piece` refers to the piece on the board, so this reads the colour that `specifyOther` has
    // just set.
    return isPattern ? piece.COLOR : color;
}

// With a limit of 2 per move, the first success leaves `currFallGen` on and the second turns it
// off. The count has to go up before the list is rebuilt, or a type that has just reached its
// limit would stay in it.
void PowerupSeeds::OnGenerated(ItemsTypes type) {
    ++generatedInCurrMove;
    currFallGen = generatedInCurrMove < GetMaxPerMove();
    ++countOnGrid[static_cast<int>(type)];
    SetupTypesList();
}

}  // namespace brisklane
