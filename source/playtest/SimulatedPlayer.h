#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

namespace brisklane {

// Returns the number of steps from each cell to the nearest collector. `maxCells` if there is no path. `next` returns
// the cells to which a piece can move from a cell. It may include `noCell`. Conveyor belts are added to them.
std::array<int, maxCells> CollectorDistances(const LevelConfig& level, const BoardData& board,
                                             const std::function<std::vector<Cell>(Cell)>& next);

// Plays like a person of average skill: knows the goals, likes power-ups, judges moves by their immediate effect, and
// overlooks some of them.
class SimulatedPlayer {
public:
    // In seconds, for each move in a timed level.
    static constexpr double thinkingTime = 1.8;

    explicit SimulatedPlayer(std::uint32_t seed) : random(seed) {}

    // If true, the number of moves is unlimited, and the player also carries ingredients to a collector.
    bool hasUnlimitedMoves = false;

    // Makes a move on a settled board. Returns false if the player finds none.
    bool MakeMove(LevelManager& level);
    // The number of swaps that the board offered before the last move.
    int PossibleSwaps() const { return possibleSwaps; }

private:
    void EvaluateBoard(LevelManager& level);
    float RateCarrying(const PieceData* piece, Cell from, Cell to) const;
    std::optional<float> RateSwap(Cell from, Cell to) const;
    float RateMatches(const BoardData& after, Cell from, Cell to) const;
    float RateBlast(const PieceData& piece, Cell centre) const;
    float RateColor(int color) const;

    engine::Random random;
    int possibleSwaps = 0;
    BoardData board;
    // The value of hitting a cell, and of matching pieces next to it.
    std::array<float, maxCells> hitValue{};
    std::array<float, maxCells> matchValue{};
    std::array<int, maxCells> collectorDistance{};  // only with unlimited moves
    // The value of firing a power-up for the goals, by its type.
    std::array<float, static_cast<int>(ItemsTypes::count)> fireValue{};
};

}  // namespace brisklane
