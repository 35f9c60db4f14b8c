/*
 * Decides by goals, columns, limits and chance whether a new piece becomes an ingredient or a
 * special piece, and which extra amount it gets. `ChooseIngredient` only reads the level, while
 * `ChooseSpecialItem` also updates the counts that limit its later choices.
 */
#include "board/new_pieces/RarePieces.h"

#include "board/Areas.h"
#include "board/level_text/LevelConfig.h"
#include "game/utilities/Chance.h"

namespace brisklane {

namespace {

// An empty list allows every column.
bool AllowsColumn(std::span<const int> cols, int col) {
    return cols.empty() || std::ranges::find(cols, col) != cols.end();
}

bool CanGenerateIngredientAtCol(const LevelConfig& level, const TargetData& goal, const BoardData& board, int col,
                                int ingredientsGone) {
    if (!AllowsColumn(level.ingredientCols, col)) return false;
    const int present = static_cast<int>(GetIngredients(board, goal.type).size());
    // There are never more ingredients created than the goal still needs. An `iMisc1` below 1
    // means no further limit. With 5 left, `iMisc1` 2, one on the board and one gone, the sum of 2
    // reaches the limit and none is created.
    return present < goal.left && (goal.iMisc1 < 1 || present + ingredientsGone < goal.iMisc1);
}

}  // namespace

std::optional<TargetType> ChooseIngredient(const LevelConfig& level, const BoardData& board, Cell cell,
                                           int ingredientsGone) {
    const Coord at = board.Place(cell);
    // No ingredient is created in the bottom row.
    if (at.row + 1 >= board.rows) return std::nullopt;
    for (TargetType type : {TargetType::INGREDIENT1, TargetType::INGREDIENT2}) {
        const auto goal = std::ranges::find(level.targets, type, &TargetData::type);
        if (goal != level.targets.end() && goal->left >= 1 &&
            CanGenerateIngredientAtCol(level, *goal, board, at.col, ingredientsGone))
            return type;
    }
    return std::nullopt;
}

SpecialItemConfig* ChooseSpecialItem(LevelConfig& level, int col, engine::Random& random) {
    // The first entry that passes wins, so earlier entries take precedence.
    for (int index : level.lstSpecialItemConfigs) {
        SpecialItemConfig& config = level.specialItemConfigs[index];
        if (config.genProb == 0) continue;
        if (config.maxTotal != 0 && config.totalGen >= config.maxTotal) continue;
        if (config.maxOnGrid != 0 && config.totalOnGrid >= config.maxOnGrid) continue;
        // Draw before checking the column. Another order would change the random numbers, and so all games with a given
        // seed.
        if (!IsProbable(random, static_cast<float>(config.genProb)) || !AllowsColumn(config.genColsList, col)) continue;
        ++config.totalGen;
        ++config.totalOnGrid;
        return &config;
    }
    return nullptr;
}

// With chances 60, 30 and 10, a draw of 75 passes the sum 60 but is below 90, which gives index 1.
// If the chances add up to less than the draw, or there are none, the result is index 0.
int GetIndxForPlusNItem(std::span<const int> plusNProbs, engine::Random& random) {
    const int drawn = random.Range(0, 100);
    std::int64_t sum = 0;
    for (std::size_t i = 0; i < plusNProbs.size(); ++i) {
        sum += plusNProbs[i];
        if (drawn < sum) return static_cast<int>(i);
    }
    return 0;
}

}  // namespace brisklane
