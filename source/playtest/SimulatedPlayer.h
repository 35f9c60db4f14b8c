#pragma once

#include <array>
#include <optional>

#include "board/BoardData.h"
#include "engine/core/Random.h"

namespace brisklane {

// Plays like somebody of middling skill: knows what the goals are, likes power-ups, rates a move by what it hits at
// once, and overlooks a part of what the board offers.
class SimulatedPlayer {
public:
    // Seconds before a move, where time is the limit.
    static constexpr double thinkingTime = 1.8;

    explicit SimulatedPlayer(std::uint32_t seed) : mind(seed) {}

    // Who may use as many moves as they like also carries ingredients to a collector.
    bool hasTime = false;

    // On a board that waits for a move. False when the player finds none.
    bool MakeMove(LevelManager& level);

private:
    void LookAround(LevelManager& level);
    void FindWays(const LevelManager& level);
    float RateCarrying(const PieceData* piece, Cell from, Cell to) const;
    std::optional<float> RateSwap(Cell from, Cell to) const;
    float RateMatches(const BoardData& after, Cell from, Cell to) const;
    float RateBlast(const PieceData& piece, Cell centre) const;
    float RateColor(int color) const;

    engine::Random mind;
    BoardData board;
    // What a hit on the cell is worth, and a match beside it.
    std::array<float, maxCells> hit{};
    std::array<float, maxCells> touch{};
    // Steps from each cell to the nearest collector, if there is a way.
    std::array<int, maxCells> way{};
    // What a goal pays for firing a power-up.
    std::array<float, static_cast<int>(ItemsTypes::count)> fired{};
};

}  // namespace brisklane
