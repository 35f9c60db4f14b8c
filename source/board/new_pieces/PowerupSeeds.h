#pragma once

#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

namespace brisklane {

class ColorGenerator;
struct SeedingLimits;

// Chooses the colours of new pieces in a refill so that some of them form a power-up when they land, or a pattern that
// is one swap away from a power-up. A level has one object for each `Kind`.
class PowerupSeeds {
public:
    enum class Kind { Powerup, Pattern };
    // Keeps references to `limits`, `colors` and `random`.
    PowerupSeeds(Kind kind, const SeedingLimits& limits, ColorGenerator& colors, engine::Random& random);

    int generatedInCurrMove = 0;
    // True while the current refill may create more. Decided at random at the start of a refill.
    bool currFallGen = false;

    // Counts what is on the board, and returns true if a refill may create more.
    bool CheckLimits(const BoardData& board);
    int GetMaxPerMove() const;
    int GetMaxTotalOnGrid() const;
    int GetTotalOnGrid() const;
    int GetTotalOfTypeOnGrid(ItemsTypes type) const { return countOnGrid[static_cast<int>(type)]; }

    // For analysing levels: "PowerupPatterns | EXPLOSIVE:1, ".
    std::string GetPowerupPatternCountsString() const;

    // Counts the power-ups on the board, or the patterns for types in `orderedTypes`.
    void UpdateCounts(const BoardData& board);
    // Lists the types that may be created now, in a new random order.
    void SetupTypesList();

    // Tries to create a power-up or pattern around a new piece, and returns the piece's colour. Also sets the colours
    // of other new pieces that belong to it.
    std::optional<int> TryGen(BoardData& board, Cell cell);

private:
    std::optional<int> TryTemplate(BoardData& board, Cell cell, const struct SeedTemplate& seed);
    void OnGenerated(ItemsTypes type);

    const Kind kind;
    const SeedingLimits& limits;
    ColorGenerator& colors;
    engine::Random& random;
    std::array<int, static_cast<int>(ItemsTypes::count) + 1> countOnGrid{};
    std::vector<ItemsTypes> types;
    std::vector<ItemsTypes> orderedTypes;
};

}  // namespace brisklane
