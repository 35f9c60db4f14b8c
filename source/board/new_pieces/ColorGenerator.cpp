/*
 * Picks colours for pieces by the weights that the level sets for each skill level, and tells
 * which colours to avoid. `UpdateColorOccuranceMaximums` has to run first: it turns the level's
 * percentages into piece counts and fills the list for draws in which no weight is left. The
 * filter for colours above their maximum counts the board anew on each call, so there is no
 * running count to keep up to date. The two free functions only read the board around a cell.
 */
#include "board/new_pieces/ColorGenerator.h"

#include <climits>

#include "board/level_text/LevelConfig.h"
#include "game/utilities/Chance.h"

namespace brisklane {

namespace {

// Offsets from a cell. If all pieces of a shape have the same colour, another one in this cell would complete a
// power-up.
const std::vector<std::vector<Coord>> nearlyPowerups = {
    // T and L shapes of five pieces.
    {{1, 0}, {2, 0}, {1, 1}, {1, 2}},
    {{-1, 0}, {1, 0}, {0, 1}, {0, 2}},
    {{-2, 0}, {-1, 0}, {-1, 1}, {-1, 2}},
    {{-1, -1}, {0, -1}, {1, -1}, {0, 1}},
    {{-1, -2}, {0, -2}, {1, -2}, {0, -1}},
    {{-2, 1}, {-1, 1}, {0, 1}, {0, 2}},
    {{-2, 0}, {-1, 0}, {0, -1}, {0, 1}},
    {{-2, -1}, {-1, -1}, {0, -1}, {0, -2}},
    {{1, 0}, {2, 0}, {2, -1}, {2, 1}},
    {{-1, 0}, {1, 0}, {1, -1}, {1, 1}},
    {{1, 0}, {2, 0}, {1, -1}, {1, -2}},
    {{-1, 0}, {1, 0}, {0, -1}, {0, -2}},
    {{-2, 0}, {-1, 0}, {-1, -1}, {-1, -2}},
    {{0, -1}, {0, 1}, {-1, 1}, {1, 1}},
    {{0, 1}, {0, 2}, {-1, 2}, {1, 2}},
    {{0, 1}, {0, 2}, {1, 1}, {2, 1}},
    {{0, -1}, {0, 1}, {1, 0}, {2, 0}},
    {{0, -1}, {0, -2}, {1, -1}, {2, -1}},
    {{-1, -1}, {-1, 0}, {-1, 1}, {1, 0}},
    {{-2, -1}, {-2, 0}, {-2, 1}, {-1, 0}},
    {{-2, 0}, {-1, 0}, {0, 1}, {0, 2}},
    {{-1, 0}, {1, 0}, {1, 1}, {1, 2}},
    {{1, 0}, {2, 0}, {2, 1}, {2, 2}},
    {{-2, -1}, {-1, -1}, {0, -1}, {0, 1}},
    {{-2, -2}, {-1, -2}, {0, -1}, {0, -2}},
    // Lines of four pieces.
    {{-3, 0}, {-2, 0}, {-1, 0}},
    {{-2, 0}, {-1, 0}, {1, 0}},
    {{-1, 0}, {1, 0}, {2, 0}},
    {{1, 0}, {2, 0}, {3, 0}},
    {{0, 1}, {0, 2}, {0, 3}},
    {{0, -1}, {0, 1}, {0, 2}},
    {{0, -2}, {0, -1}, {0, 1}},
    {{0, -3}, {0, -2}, {0, -1}},
    // Blocks of four pieces.
    {{-1, 0}, {-1, 1}, {0, 1}},
    {{0, 1}, {1, 0}, {1, 1}},
    {{0, -1}, {1, 0}, {1, -1}},
    {{-1, 0}, {-1, -1}, {0, -1}},
};

bool IsColor(int color) { return color >= 0 && color < maxColors; }

}  // namespace

// The skill level is held by reference, so a change of it applies from the next draw on. Both
// generators start from the same state but then advance separately.
ColorGenerator::ColorGenerator(const LevelConfig& level, const PlayerSkillLevel& playerSkillLevel,
                               engine::Random& random)
    : playerSkillLevel(playerSkillLevel), level(level), random(random) {
    itemGenRandom.SetState(random.GetState());
}

// Codes that are no colour and negative weights count as 0, so a sum of weights can't shrink.
int ColorGenerator::GetColProbBasedOnItemGenConfig(int color) const {
    return IsColor(color) ? std::max(level.itemGenConfig[static_cast<int>(playerSkillLevel)][color][0], 0) : 0;
}

// Draws a number up to the sum of the weights and returns the colour at which the running sum
// reaches it. With weights 2 and 3, the numbers 0, 1 and 2 give the first colour and higher ones
// the second.
int ColorGenerator::GetColBasedOnItemGenConfig(ColorSet excluded) {
    std::int64_t total = 0;
    for (int color = 0; color < level.colorLimit; ++color)
        if (!excluded[color]) total += GetColProbBasedOnItemGenConfig(color);

    if (total > 0) {
        const int drawn = itemGenRandom.Range(0, static_cast<int>(std::min<std::int64_t>(total, INT_MAX)));
        std::int64_t sum = 0;
        for (int color = 0; color < level.colorLimit; ++color) {
            const int weight = GetColProbBasedOnItemGenConfig(color);
            // Colours without a weight must be skipped: if 0 is drawn, the sum of 0 would already
            // reach it and return such a colour.
            if (excluded[color] || weight == 0) continue;
            sum += weight;
            // Keep `>=`: it gives the first colour a slightly higher chance than its weight, and the levels are
            // balanced with this.
            if (sum >= drawn) return color;
        }
    }
    // No weight was left to draw by. These draws use `random`, leave `itemGenRandom` untouched and
    // don't look at `excluded`.
    if (!colsWithNonZeroProbs.empty()) return PickAny(random, colsWithNonZeroProbs);
    return random.Range(0, level.colorLimit);
}

void ColorGenerator::UpdateColorOccuranceMaximums(int totalPlayableSquares) {
    colsWithNonZeroProbs = level.GetProbableColors(playerSkillLevel);
    for (int color = 0; color < maxColors; ++color) {
        const int percent = level.itemGenConfig[static_cast<int>(playerSkillLevel)][color][1];
        colorLimits[color].reset();
        // A percentage of 0 means no maximum, not a maximum of 0. Fractions are dropped: 30
        // percent of 81 squares gives 24.
        if (percent != 0) colorLimits[color] = static_cast<int>(std::int64_t{totalPlayableSquares} * percent / 100);
    }
}

// Codes outside the level's colours stay in the list. A colour exactly at its maximum stays too:
// with a maximum of 24, it goes once the board has 25.
void ColorGenerator::RemoveColorsAboveOccuranceThreshold(std::vector<int>& colors, const BoardData& board) const {
    std::erase_if(colors, [&](int color) {
        return IsColor(color) && color < level.colorLimit &&
               (GetColProbBasedOnItemGenConfig(color) == 0 || IsAboveMaximum(color, board));
    });
}

bool ColorGenerator::IsAboveMaximum(int color, const BoardData& board) const {
    if (!colorLimits[color]) return false;
    const auto isCounted = [color](const CellData& cell) {
        const PieceData* piece = cell.piece;
        // Skip new pieces that `PowerupSeeds` has coloured in advance. They count when it is their turn.
        return piece && piece->currentType == ItemsTypes::NONE && piece->COLOR == color && piece->specifiedCol == -1;
    };
    return std::ranges::count_if(board.cells, isCounted) > *colorLimits[color];
}

std::vector<int> GetNeighborColors(const BoardData& board, Cell cell, std::span<const Coord> deltas) {
    std::vector<int> colors;
    colors.reserve(deltas.size());
    for (Coord delta : deltas) {
        const PieceData* piece = board.Piece(board.Next(cell, delta.col, delta.row));
        if (piece && piece->currentType == ItemsTypes::NONE && piece->COLOR != -1) colors.push_back(piece->COLOR);
    }
    return colors;
}

// The first piece of a shape sets the colour that the others must match. If the left, lower-left
// and lower offsets of a block all hold colour 2, for example, bit 2 is set.
ColorSet GetColorsToExcludeToPreventPowup(const BoardData& board, Cell cell) {
    const auto colorAt = [&](Coord delta) {
        const PieceData* piece = board.Piece(board.Next(cell, delta.col, delta.row));
        return piece && piece->currentType == ItemsTypes::NONE ? piece->COLOR : -1;
    };
    ColorSet colors;
    for (const std::vector<Coord>& shape : nearlyPowerups) {
        const int color = colorAt(shape.front());
        // `IsColor` must come first: cells without a plain piece all read as -1, so a shape of
        // them would match itself and set a bit that doesn't exist.
        if (IsColor(color) && std::ranges::all_of(shape, [&](Coord delta) { return colorAt(delta) == color; }))
            colors[color] = true;
    }
    return colors;
}

}  // namespace brisklane
