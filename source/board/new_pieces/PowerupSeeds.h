#pragma once

#include <vector>

#include "board/BoardData.h"
#include "engine/core/Random.h"

namespace brisklane {

class ColorDraw;
struct SeedingLimits;

// Colours the new pieces of a refill so that some land as a power-up, or as a pattern that is one swap away from one.
// A level has one of each.
class PowerupSeeds {
public:
    enum class Kind { Powerup, Pattern };
    // `limits` are the level's; `colors` knows the skill level.
    PowerupSeeds(Kind kind, const SeedingLimits& limits, ColorDraw& colors, engine::Random& random);

    // How many came since the player's last move; a move sets it back to 0.
    int generatedInCurrMove = 0;
    // The current refill may still seed. Opened by chance at its start, when IsWithinLimits.
    bool currFallGen = false;

    bool IsWithinLimits() const;
    int GetMaxPerMove() const;
    int GetMaxTotalOnGrid() const;
    int GetTotalOnGrid() const;
    int GetTotalOfTypeOnGrid(ItemsTypes type) const { return countOnGrid[static_cast<int>(type)]; }

    // "PowerupPatterns | EXPLOSIVE:1, ", for whoever measures a level.
    std::string GetPowerupPatternCountsString() const;

    // Counts the power-ups, or the patterns of the types in the list, at the start of a refill.
    void UpdateCounts(const BoardData& board);
    // The types that may be seeded now, in a new random order.
    void SetupTypesList();

    // Tries to seed around a new piece and answers the piece's colour. Uncoloured pieces around it get theirs, too.
    std::optional<int> TryGen(BoardData& board, Cell cell);

private:
    std::optional<int> TryTemplate(BoardData& board, Cell cell, const struct SeedTemplate& seed);
    ItemsTypes FindPattern(const BoardData& board, Cell cell) const;
    void OnGenerated(ItemsTypes type);

    const Kind kind;
    const SeedingLimits& limits;
    ColorDraw& colors;
    engine::Random& random;
    std::array<int, static_cast<int>(ItemsTypes::count) + 1> countOnGrid{};
    std::vector<ItemsTypes> types;
    std::vector<ItemsTypes> orderedTypes;
};

}  // namespace brisklane
