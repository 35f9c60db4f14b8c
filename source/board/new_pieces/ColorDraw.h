#pragma once

#include <span>
#include <vector>

#include "board/Areas.h"
#include "board/BoardData.h"
#include "engine/core/Random.h"

namespace brisklane {

using ColorSet = std::bitset<maxColors>;

// Draws colours by the level's weights and keeps count of the colours on the board.
class ColorDraw {
public:
    // `random` serves the draws that go without weights.
    ColorDraw(const LevelConfig& level, const PlayerSkillLevel& playerSkillLevel, engine::Random& random);

    const PlayerSkillLevel& playerSkillLevel;
    // The weighted draws have a stream of their own, so that nothing else changes a level's colours. The level start
    // gives it the state of the rules' generator.
    engine::Random itemGenRandom;
    // Plain pieces on the board by colour.
    ColorCounts itemCounts{};

    int GetColBasedOnItemGenConfig(ColorSet excluded = {});
    int GetColProbBasedOnItemGenConfig(int color) const;

    // Once the board is built.
    void UpdateColorOccuranceMaximums(int totalPlayableSquares);
    // A colour exactly at its maximum stays.
    void RemoveColorsAboveOccuranceThreshold(std::vector<int>& colors) const;
    void UpdateItemCounts(const BoardData& board);
    // One plain piece more (1) or less (-1) of a colour; codes that are no colour count for nothing.
    void CountColor(int color, int change);

private:
    const LevelConfig& level;
    engine::Random& random;
    ColorCounts colorLimits{};
    std::vector<int> colsWithNonZeroProbs;
};

// The colours of the plain pieces at the given places around a cell, each as often as it stands there.
std::vector<int> GetNeighborColors(const BoardData& board, Cell cell, std::span<const Coord> deltas);
// Colours with which a piece on the cell would complete a power-up.
ColorSet GetColorsToExcludeToPreventPowup(const BoardData& board, Cell cell);

}  // namespace brisklane
