/*
 * Decides what one new piece at a time becomes and writes the result to the board, where it can
 * influence the pieces that follow. `GenColor` picks the source, then `Generate` tries the level's
 * text, an ingredient, a special piece and last a plain colour. For a plain colour, `ChooseColor`
 * lets the two seeders try before it follows the refill's plan. The seeders act only while their
 * `currFallGen` is true, so this flag has to be set before `BeginRefill`, which prepares their
 * lists of types.
 */
#include "board/new_pieces/PieceGenerator.h"

#include "board/level_text/LevelConfig.h"
#include "board/new_pieces/RarePieces.h"
#include "game/utilities/Chance.h"

namespace brisklane {

namespace {

// Offsets are column, then row, and rows count downwards. A piece in column 4, row 2 thus looks at
// columns 2, 3, 5 and 6 of its own row, columns 3 to 5 of row 3, and column 4 of row 4.
constexpr Coord aroundAndBelow[] = {{-2, 0}, {-1, 0}, {0, 1}, {0, 2}, {1, 0}, {2, 0}, {-1, 1}, {1, 1}};
constexpr Coord besideAndBelow[] = {{-1, 0}, {0, 1}, {1, 0}};

// Ignores -1, so callers can pass on an unset colour without a check.
void Exclude(ColorSet& colors, int color) {
    if (color >= 0 && color < maxColors) colors[color] = true;
}

void ExcludeNeighbors(ColorSet& colors, const BoardData& board, Cell cell) {
    for (int color : GetNeighborColors(board, cell, besideAndBelow)) Exclude(colors, color);
}

}  // namespace

PieceGenerator::PieceGenerator(LevelConfig& level, const PlayerSkillLevel& skill, engine::Random& random)
    : colors(level, skill, random),
      powerups(PowerupSeeds::Kind::Powerup, level.powup, colors, random),
      patterns(PowerupSeeds::Kind::Pattern, level.powupPattern, colors, random),
      level(level),
      random(random) {}

// A seeder that is off keeps its old list, which `TryGen` doesn't read then, and draws no random
// numbers for a shuffle.
void PieceGenerator::BeginRefill() {
    if (powerups.currFallGen) powerups.SetupTypesList();
    if (patterns.currFallGen) patterns.SetupTypesList();
}

void PieceGenerator::OnMove() { powerups.generatedInCurrMove = patterns.generatedInCurrMove = 0; }

GeneratedPiece PieceGenerator::GenColor(BoardData& board, Cell cell, int exceptColor, bool onlyPlain,
                                        bool afterAutoMatch) {
    const GenFrom source = afterAutoMatch ? GenFrom::ItemGenConfig : board[cell].piece->genFrom;
    const GeneratedPiece made = Generate(board, cell, source, exceptColor, onlyPlain);
    PieceData& piece = *board[cell].piece;
    // A special piece gets colour -1 here, which otherwise marks a piece as still uncoloured. Its
    // type keeps the seeders from colouring it.
    piece.currentType = made.type;
    piece.COLOR = made.color;
    piece.specifiedCol = -1;
    return made;
}

GeneratedPiece PieceGenerator::Generate(BoardData& board, Cell cell, GenFrom source, int exceptColor, bool onlyPlain) {
    if (source == GenFrom::LevelItems) return TakeLevelItem(board, cell, exceptColor);
    if (source != GenFrom::Specified && !onlyPlain) {
        if (const auto goal = ChooseIngredient(level, board, cell, ingredientsGone))
            return {.type = ItemsTypes::INGREDIENT, .color = GetIngredientColor(*goal)};
    }
    // `ChooseSpecialItem` counts its piece at once, so it is asked only while the piece is marked
    // as just created.
    if (board[cell].piece->justCreatedItem) {
        if (const SpecialItemConfig* special = ChooseSpecialItem(level, board.Place(cell).col, random))
            return {.type = ItemsTypes::SPECIAL, .startAtClr = special->startAtClr, .special = special};
    }
    return {.color = ChooseColor(board, cell, source, exceptColor)};
}

GeneratedPiece PieceGenerator::TakeLevelItem(const BoardData& board, Cell cell, int exceptColor) {
    const ItemEditor& item = level.levelItems[cell];
    GeneratedPiece made{.startAtClr = item.startAtClr};
    // `ANY` leaves the colour open. `startAtClr` is kept, but the piece isn't marked as one from
    // the text.
    if (item.type == ItemsTypes::ANY) {
        made.color = PickPatternBreakingColor(board, cell, exceptColor);
        return made;
    }
    made.type = item.type;
    made.color = item.color;
    made.fromLevelItems = true;
    made.nLayer = item.nLayer;
    // The text numbers ingredients from 0, so number 1 becomes the code of `INGREDIENT1` plus 1.
    if (item.type == ItemsTypes::INGREDIENT) made.color += GetIngredientColor(TargetType::INGREDIENT1);
    return made;
}

int PieceGenerator::ChooseColor(BoardData& board, Cell cell, GenFrom source, int exceptColor) {
    const int specified = board[cell].piece->specifiedCol;
    // Use the requested colour only once. When the piece gets another colour later, draw it by weight.
    const auto useSpecified = [&] { return specified != -1 ? specified : colors.GetColBasedOnItemGenConfig(); };
    if (source == GenFrom::AutoSpecified) return useSpecified();
    // A seeded colour wins over the refill's plan, even over `MakeHard` or a requested colour.
    if (const auto seeded = patterns.TryGen(board, cell)) return *seeded;
    if (const auto seeded = powerups.TryGen(board, cell)) return *seeded;

    switch (source) {
        case GenFrom::MakeEasy:
            return PickEasyColor(board, cell);
        case GenFrom::MakeHard:
            return PickHardColor(board, cell, exceptColor);
        case GenFrom::Specified:
            return useSpecified();
        default:
            return PickPatternBreakingColor(board, cell, exceptColor);
    }
}

int PieceGenerator::PickEasyColor(const BoardData& board, Cell cell) {
    std::vector<int> candidates = GetNeighborColors(board, cell, aroundAndBelow);
    colors.RemoveColorsAboveOccuranceThreshold(candidates, board);
    ColorSet excluded;
    if (IsProbable(random, makeEasyPowupPreventProb)) {
        excluded = GetColorsToExcludeToPreventPowup(board, cell);
        std::erase_if(candidates, [&](int color) { return color < maxColors && excluded[color]; });
    }
    return candidates.empty() ? colors.GetColBasedOnItemGenConfig(excluded) : PickAny(random, candidates);
}

int PieceGenerator::PickHardColor(const BoardData& board, Cell cell, int exceptColor) {
    ColorSet excluded;
    Exclude(excluded, exceptColor);
    if (makeHardExcludeTargetCol) Exclude(excluded, board[cell].piece->specifiedCol);
    ExcludeNeighbors(excluded, board, cell);

    std::vector<int> candidates = level.GetProbableColors(colors.playerSkillLevel);
    std::erase_if(candidates, [&](int color) { return excluded[color]; });
    colors.RemoveColorsAboveOccuranceThreshold(candidates, board);
    // If no candidate is left, the exclusions are dropped so that the piece still gets a colour.
    // Even the colour of a neighbour can come back then.
    return candidates.empty() ? colors.GetColBasedOnItemGenConfig() : PickAny(random, candidates);
}

int PieceGenerator::PickPatternBreakingColor(const BoardData& board, Cell cell, int exceptColor) {
    ColorSet excluded;
    Exclude(excluded, exceptColor);
    if (IsProbable(random, static_cast<float>(levelStartPatternBreakProb))) ExcludeNeighbors(excluded, board, cell);
    return colors.GetColBasedOnItemGenConfig(excluded);
}

}  // namespace brisklane
