#pragma once

#include <span>
#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

namespace brisklane {

using ColorSet = std::bitset<maxColors>;

// Draws colours according to the level's weights.
class ColorGenerator {
public:
    // `random` draws a colour, with equal chances, if no colour with a weight is left. All other draws use
    // `itemGenRandom`.
    ColorGenerator(const LevelConfig& level, const PlayerSkillLevel& playerSkillLevel, engine::Random& random);

    const PlayerSkillLevel& playerSkillLevel;
    // Weighted draws have their own random numbers, so that nothing else can change the colours of a level. The state
    // is copied from `Random::Rules()` at the start of the level.
    engine::Random itemGenRandom;

    int GetColBasedOnItemGenConfig(ColorSet excluded = {});
    int GetColProbBasedOnItemGenConfig(int color) const;

    // Call this after building the board.
    void UpdateColorOccuranceMaximums(int totalPlayableSquares);
    // Removes colours without a weight, and those of which the board has more than their maximum.
    void RemoveColorsAboveOccuranceThreshold(std::vector<int>& colors, const BoardData& board) const;

private:
    bool IsAboveMaximum(int color, const BoardData& board) const;

    const LevelConfig& level;
    engine::Random& random;
    std::array<std::optional<int>, maxColors> colorLimits;
    std::vector<int> colsWithNonZeroProbs;
};

// Returns the colours of the plain pieces at these offsets from a cell. The same colour can appear several times.
std::vector<int> GetNeighborColors(const BoardData& board, Cell cell, std::span<const Coord> deltas);
ColorSet GetColorsToExcludeToPreventPowup(const BoardData& board, Cell cell);

}  // namespace brisklane
