#include "board/new_pieces/PowerupSeeds.h"

#include <boost/describe/enum_to_string.hpp>
#include <fmt/format.h>
#include <numeric>

#include "board/level_text/LevelConfig.h"
#include "board/new_pieces/ColorGenerator.h"
#include "game/utilities/Chance.h"

namespace brisklane {

// A shape to create, as offsets from the new piece.
struct SeedTemplate {
    ItemsTypes type;
    // The first piece of the shape. For a power-up, this is the new piece. For a pattern, it is the piece that the
    // player has to move to the new piece's cell.
    Coord first;
    std::vector<Coord> sameColor;
    std::vector<Coord> otherColor;
};

namespace {

using enum ItemsTypes;

const std::vector<SeedTemplate> powerupTemplates = {
    {VERTICAL_STRIPPED,
     {0, 0},
     {{-1, 0}, {1, 0}, {2, 0}},
     {{-2, 0}, {-1, -1}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 1}, {2, -1}, {2, 1}, {3, 0}}},
    {VERTICAL_STRIPPED,
     {0, 0},
     {{-2, 0}, {-1, 0}, {1, 0}},
     {{-3, 0}, {-2, -1}, {-2, 1}, {-1, -1}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 1}, {2, 0}}},
    {HORIZONTAL_STRIPPED,
     {0, 0},
     {{0, 1}, {0, -1}, {0, -2}},
     {{-1, 1}, {-1, 0}, {-1, -1}, {-1, -2}, {0, 2}, {0, -3}, {1, 1}, {1, 0}, {1, -1}, {1, -2}}},
    {HORIZONTAL_STRIPPED,
     {0, 0},
     {{0, -1}, {0, 1}, {0, 2}},
     {{-1, 2}, {-1, 1}, {-1, 0}, {-1, -1}, {0, 3}, {0, -2}, {1, 2}, {1, 1}, {1, 0}, {1, -1}}},
    {EXPLOSIVE,
     {0, 0},
     {{-1, 0}, {1, 0}, {0, 1}, {0, 2}},
     {{0, -1}, {0, 3}, {-2, 0}, {-1, 1}, {-1, 2}, {2, 0}, {1, 1}, {1, 2}}},
    {EXPLOSIVE,
     {0, 0},
     {{-1, 0}, {0, -1}, {0, -2}, {1, 0}},
     {{0, -3}, {0, 1}, {-2, 0}, {-1, -1}, {-1, -2}, {2, 0}, {1, -1}, {1, -2}}},
    {EXPLOSIVE,
     {0, 0},
     {{0, -1}, {0, 1}, {1, 0}, {2, 0}},
     {{-1, 1}, {-1, 0}, {-1, -1}, {0, 2}, {0, -2}, {1, 1}, {1, -1}, {2, 1}, {2, -1}, {3, 0}}},
    {EXPLOSIVE,
     {0, 0},
     {{-1, 0}, {-2, 0}, {0, -1}, {0, 1}},
     {{-3, 0}, {1, 0}, {0, -2}, {0, 2}, {-1, -1}, {-2, -1}, {-1, 1}, {-2, 1}, {1, -1}, {1, 1}}},
    {EXPLOSIVE,
     {0, 0},
     {{0, -1}, {0, -2}, {1, 0}, {2, 0}},
     {{0, -3}, {0, 1}, {-1, 0}, {-1, -1}, {-1, -2}, {1, 1}, {2, 1}, {3, 0}, {1, -1}, {2, -1}, {1, -2}}},
    {EXPLOSIVE,
     {0, 0},
     {{-2, 0}, {-1, 0}, {0, -1}, {0, -2}},
     {{-3, 0}, {-2, 1}, {-1, 1}, {0, 1}, {-2, -1}, {-1, -1}, {-1, -2}, {0, -3}, {1, 0}, {1, -1}, {1, -2}}},
    {EXPLOSIVE,
     {0, 0},
     {{-2, 0}, {-1, 0}, {0, 1}, {0, 2}},
     {{0, -1}, {-1, -1}, {-2, -1}, {-1, 1}, {-2, 1}, {-1, 2}, {0, 3}, {1, 0}, {1, 1}, {1, 2}}},
    {EXPLOSIVE,
     {0, 0},
     {{1, 0}, {2, 0}, {0, 1}, {0, 2}},
     {{-1, 0}, {-1, 1}, {-1, 2}, {0, -1}, {0, 3}, {1, -1}, {1, 1}, {1, 2}, {2, -1}, {2, 1}, {3, 0}}},
    {RAINBOW,
     {0, 0},
     {{-2, 0}, {-1, 0}, {1, 0}, {2, 0}},
     {{-3, 0}, {3, 0}, {-2, -1}, {-1, -1}, {0, -1}, {1, -1}, {2, -1}, {-2, 1}, {-1, 1}, {0, 1}, {1, 1}, {2, 1}}},
    {RAINBOW,
     {0, 0},
     {{0, 2}, {0, 1}, {0, -1}, {0, -2}},
     {{0, -3}, {0, 3}, {-1, 2}, {-1, 1}, {-1, 0}, {-1, -1}, {-1, -2}, {1, -2}, {1, -1}, {1, 0}, {1, 1}, {1, 2}}},
    {PROPELLER,
     {0, 0},
     {{0, -1}, {1, 0}, {1, -1}},
     {{-1, 0}, {-1, -1}, {0, 1}, {0, -2}, {1, 1}, {1, -2}, {2, 0}, {2, -1}}},
    {PROPELLER, {0, 0}, {{0, 1}, {1, 0}, {1, 1}}, {{-1, 1}, {-1, 0}, {0, 2}, {0, -1}, {1, 2}, {1, -1}, {2, 1}, {2, 0}}},
    {PROPELLER,
     {0, 0},
     {{-1, 0}, {-1, 1}, {0, 1}},
     {{-2, 1}, {-2, 0}, {-1, 2}, {-1, -1}, {0, 2}, {0, -1}, {1, 1}, {1, 0}}},
    {PROPELLER,
     {0, 0},
     {{-1, 0}, {-1, -1}, {0, -1}},
     {{-2, 0}, {-2, -1}, {-1, 1}, {-1, -2}, {0, 1}, {0, -2}, {1, 0}, {1, -1}}},
};

const std::vector<SeedTemplate> patternTemplates = {
    {VERTICAL_STRIPPED,
     {0, -1},
     {{-1, 0}, {1, 0}, {2, 0}},
     {{3, 0}, {-2, 0}, {-1, -1}, {-1, 1}, {0, -2}, {0, 1}, {1, -1}, {1, 1}, {2, -1}, {2, 1}}},
    {VERTICAL_STRIPPED,
     {0, 1},
     {{-1, 0}, {1, 0}, {2, 0}},
     {{3, 0}, {-2, 0}, {-1, -1}, {-1, 1}, {0, -1}, {0, 2}, {1, -1}, {1, 1}, {2, -1}, {2, 1}}},
    {VERTICAL_STRIPPED,
     {0, 1},
     {{-1, 0}, {-2, 0}, {1, 0}},
     {{-3, 0}, {-1, -1}, {-1, 1}, {0, -1}, {0, 2}, {1, -1}, {1, 1}, {2, 0}, {-2, -1}, {-2, 1}}},
    {VERTICAL_STRIPPED,
     {0, -1},
     {{-1, 0}, {-2, 0}, {1, 0}},
     {{-3, 0}, {-1, -1}, {-1, 1}, {0, -2}, {0, 1}, {1, -1}, {1, 1}, {2, 0}, {-2, -1}, {-2, 1}}},
    {HORIZONTAL_STRIPPED,
     {-1, 0},
     {{0, -2}, {0, -1}, {0, 1}},
     {{0, -3}, {0, 2}, {-2, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}, {1, 0}, {-1, -2}, {1, -2}}},
    {HORIZONTAL_STRIPPED,
     {1, 0},
     {{0, -2}, {0, -1}, {0, 1}},
     {{0, -3}, {0, 2}, {-1, -1}, {-1, 1}, {-1, 0}, {2, 0}, {1, -1}, {1, 1}, {-1, -2}, {1, -2}}},
    {HORIZONTAL_STRIPPED,
     {-1, 0},
     {{0, -1}, {0, 1}, {0, 2}},
     {{0, 3}, {0, -2}, {-2, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}, {1, 0}, {-1, 2}, {1, 2}}},
    {HORIZONTAL_STRIPPED,
     {1, 0},
     {{0, -1}, {0, 1}, {0, 2}},
     {{0, 3}, {0, -2}, {-1, -1}, {-1, 1}, {-1, 0}, {1, -1}, {1, 1}, {2, 0}, {-1, 2}, {1, 2}}},
    {EXPLOSIVE,
     {0, -1},
     {{-1, 0}, {1, 0}, {0, 1}, {0, 2}},
     {{0, 3}, {-2, 0}, {-1, -1}, {-1, 1}, {1, -1}, {2, 0}, {1, 1}, {0, -2}, {-1, 2}, {1, 2}}},
    {EXPLOSIVE,
     {0, 1},
     {{-1, 0}, {1, 0}, {0, -1}, {0, -2}},
     {{0, -3}, {0, 2}, {-2, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}, {2, 0}, {-1, -2}, {1, -2}}},
    {EXPLOSIVE,
     {-1, 0},
     {{0, -1}, {0, 1}, {1, 0}, {2, 0}},
     {{3, 0}, {-2, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}, {0, -2}, {0, 2}, {2, -1}, {2, 1}}},
    {EXPLOSIVE,
     {1, 0},
     {{-1, 0}, {-2, 0}, {0, -1}, {0, 1}},
     {{-3, 0}, {-1, -1}, {-1, 1}, {0, -2}, {0, 2}, {1, -1}, {2, 0}, {1, 1}, {-2, -1}, {-2, 1}}},
    {EXPLOSIVE,
     {-1, 0},
     {{0, -1}, {0, -2}, {1, 0}, {2, 0}},
     {{0, -3}, {3, 0}, {-2, 0}, {-1, -1}, {-1, 1}, {0, 1}, {1, -1}, {1, 1}, {-1, -2}, {1, -2}, {2, -1}, {2, 1}}},
    {EXPLOSIVE,
     {1, 0},
     {{-2, 0}, {-1, 0}, {0, -1}, {0, -2}},
     {{0, -3}, {-3, 0}, {-1, -1}, {-1, 1}, {0, 1}, {1, -1}, {1, 1}, {2, 0}, {-2, -1}, {-2, 1}, {-1, -2}, {1, -2}}},
    {EXPLOSIVE,
     {1, 0},
     {{-2, 0}, {-1, 0}, {0, 1}, {0, 2}},
     {{-3, 0}, {0, 3}, {-1, -1}, {-1, 1}, {0, -1}, {1, -1}, {1, 1}, {2, 0}, {-2, -1}, {-2, 1}, {-1, 2}, {1, 2}}},
    {EXPLOSIVE,
     {-1, 0},
     {{1, 0}, {2, 0}, {0, 1}, {0, 2}},
     {{3, 0}, {0, 3}, {-2, 0}, {-1, -1}, {-1, 1}, {0, -1}, {1, -1}, {1, 1}, {-1, 2}, {1, 2}, {2, -1}, {2, 1}}},
    {RAINBOW,
     {0, -1},
     {{-2, 0}, {-1, 0}, {1, 0}, {2, 0}},
     {{-3, 0}, {3, 0}, {-1, 1}, {0, 1}, {1, 1}, {-1, -1}, {0, -2}, {1, -1}, {-2, -1}, {-2, 1}, {2, -1}, {2, 1}}},
    {RAINBOW,
     {0, 1},
     {{-2, 0}, {-1, 0}, {1, 0}, {2, 0}},
     {{-3, 0}, {3, 0}, {-1, 1}, {0, 2}, {1, 1}, {-1, -1}, {0, -1}, {1, -1}, {-2, -1}, {-2, 1}, {2, -1}, {2, 1}}},
    {RAINBOW,
     {1, 0},
     {{0, 2}, {0, 1}, {0, -1}, {0, -2}},
     {{0, -3}, {0, 3}, {-1, -1}, {-1, 0}, {-1, 1}, {1, -1}, {1, 1}, {2, 0}, {-1, -2}, {-1, 2}, {1, -2}, {1, 2}}},
    {RAINBOW,
     {-1, 0},
     {{0, 2}, {0, 1}, {0, -1}, {0, -2}},
     {{0, -3}, {0, 3}, {-2, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 0}, {1, 1}, {-1, -2}, {-1, 2}, {1, -2}, {1, 2}}},
    {PROPELLER,
     {-1, 0},
     {{0, -1}, {1, -1}, {1, 0}},
     {{-1, -1}, {1, 1}, {1, -2}, {2, -1}, {-2, 0}, {-1, 1}, {0, 1}, {0, -2}, {2, 0}}},
    {PROPELLER,
     {-1, 0},
     {{0, 1}, {1, 1}, {1, 0}},
     {{-1, 1}, {1, -1}, {1, 2}, {2, 1}, {-2, 0}, {-1, -1}, {0, -1}, {0, 2}, {2, 0}}},
    {PROPELLER,
     {1, 0},
     {{-1, 0}, {-1, 1}, {0, 1}},
     {{1, 1}, {-1, -1}, {-1, 2}, {-2, 1}, {-2, 0}, {0, -1}, {0, 2}, {1, -1}, {2, 0}}},
    {PROPELLER,
     {1, 0},
     {{-1, 0}, {0, -1}, {-1, -1}},
     {{1, -1}, {-1, 1}, {-1, -2}, {-2, -1}, {-2, 0}, {0, -2}, {0, 1}, {1, 1}, {2, 0}}},
    {PROPELLER,
     {0, 1},
     {{0, -1}, {1, -1}, {1, 0}},
     {{1, 1}, {-1, -1}, {1, -2}, {2, -1}, {-1, 0}, {-1, 1}, {0, -2}, {0, 2}, {2, 0}}},
    {PROPELLER,
     {0, -1},
     {{0, 1}, {1, 1}, {1, 0}},
     {{1, -1}, {-1, 1}, {1, 2}, {2, 1}, {-1, -1}, {-1, 0}, {0, -2}, {0, 2}, {2, 0}}},
    {PROPELLER,
     {0, -1},
     {{-1, 0}, {-1, 1}, {0, 1}},
     {{1, 1}, {-1, -1}, {-1, 2}, {-2, 1}, {-2, 0}, {0, -2}, {0, 2}, {1, -1}, {1, 0}}},
    {PROPELLER,
     {0, 1},
     {{-1, 0}, {0, -1}, {-1, -1}},
     {{1, -1}, {-1, 1}, {-1, -2}, {-2, -1}, {-2, 0}, {0, -2}, {0, 2}, {1, 0}, {1, 1}}},
};

// TNTs are never created this way.
constexpr std::array seededTypes = {PROPELLER, HORIZONTAL_STRIPPED, VERTICAL_STRIPPED, EXPLOSIVE, RAINBOW};

std::vector<Cell> CellsAt(const BoardData& board, Cell cell, std::span<const Coord> places) {
    std::vector<Cell> cells;
    for (Coord place : places) cells.push_back(board.Next(cell, place.col, place.row));
    return cells;
}

std::vector<Cell> ShapeCells(const BoardData& board, Cell cell, const SeedTemplate& seed) {
    std::vector<Cell> cells = CellsAt(board, cell, seed.sameColor);
    cells.insert(cells.begin(), board.Next(cell, seed.first.col, seed.first.row));
    return cells;
}

bool AllPlain(const BoardData& board, std::span<const Cell> cells) {
    return std::ranges::all_of(cells, [&](Cell cell) {
        const PieceData* piece = board.Piece(cell);
        return piece && piece->currentType == NONE;
    });
}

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

bool PowerupSeeds::IsWithinLimits() const {
    return generatedInCurrMove < GetMaxPerMove() && GetTotalOnGrid() < GetMaxTotalOnGrid();
}

void PowerupSeeds::UpdateCounts(const BoardData& board) {
    countOnGrid.fill(0);
    if (kind == Kind::Pattern && orderedTypes.empty()) return;
    for (Cell cell = 0; cell < board.Count(); ++cell) {
        const PieceData* piece = board.Piece(cell);
        const ItemsTypes type = kind == Kind::Pattern ? FindPattern(board, cell) : piece ? piece->currentType : NONE;
        if (type != NONE && IsTypePowerup(type)) ++countOnGrid[static_cast<int>(type)];
    }
}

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
    if (!currFallGen || (kind == Kind::Pattern && !board.CanGoOut(cell))) return std::nullopt;
    for (ItemsTypes type : types)
        for (const SeedTemplate& seed : kind == Kind::Pattern ? patternTemplates : powerupTemplates) {
            if (seed.type != type) continue;
            if (const std::optional<int> color = TryTemplate(board, cell, seed)) {
                OnGenerated(type);
                return color;
            }
        }
    return std::nullopt;
}

std::optional<int> PowerupSeeds::TryTemplate(BoardData& board, Cell cell, const SeedTemplate& seed) {
    const bool isPattern = kind == Kind::Pattern;
    const std::vector<Cell> shape = ShapeCells(board, cell, seed);
    const std::vector<Cell> apart = CellsAt(board, cell, seed.otherColor);
    if (!AllPlain(board, shape)) return std::nullopt;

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
        if (piece.COLOR != -1 && piece.COLOR == color) return std::nullopt;
        if (color != -1 && colors.GetColProbBasedOnItemGenConfig(color) == 0) return std::nullopt;
    }
    if (color == -1) color = colors.GetColBasedOnItemGenConfig();
    for (Cell at : apart)
        if (board.Piece(at) && board.Piece(at)->COLOR == color) return std::nullopt;

    for (Cell at : shape)
        if (board[at].piece->COLOR == -1) Specify(*board[at].piece, color);
    const auto specifyOther = [&](Cell at) {
        if (!board.Piece(at) || board.Piece(at)->COLOR != -1) return;
        ColorSet excluded;
        if (color < maxColors) excluded[color] = true;
        Specify(*board[at].piece, colors.GetColBasedOnItemGenConfig(excluded));
    };
    if (isPattern) specifyOther(cell);
    for (Cell at : apart) specifyOther(at);
    return isPattern ? piece.COLOR : color;
}

void PowerupSeeds::OnGenerated(ItemsTypes type) {
    ++generatedInCurrMove;
    currFallGen = generatedInCurrMove < GetMaxPerMove();
    ++countOnGrid[static_cast<int>(type)];
    SetupTypesList();
}

ItemsTypes PowerupSeeds::FindPattern(const BoardData& board, Cell cell) const {
    if (!board.CanGoInto(cell) || !board.CanGoOut(cell)) return NONE;
    const Coord at = board.Place(cell);
    const auto matches = [&](const SeedTemplate& seed) {
        const Cell from = board.At(at.col + seed.first.col, at.row + seed.first.row);
        const PieceData* moving = board.Piece(from);
        if (!moving || moving->currentType != NONE || !board.CanGoOut(from) || !board.CanItemMove(cell, from))
            return false;
        return std::ranges::all_of(seed.sameColor, [&](Coord place) {
            const PieceData* piece = board.Piece(board.At(at.col + place.col, at.row + place.row));
            return piece && piece->currentType == NONE && piece->COLOR == moving->COLOR;
        });
    };
    for (auto type = orderedTypes.rbegin(); type != orderedTypes.rend(); ++type)
        for (const SeedTemplate& seed : patternTemplates)
            if (seed.type == *type && matches(seed)) return *type;
    return NONE;
}

}  // namespace brisklane
