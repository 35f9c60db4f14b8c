#pragma once

#include <map>

#include "board/pieces/Item.h"

namespace brisklane {

class LevelManager;

// Power-ups, and patterns one swap away from one, that a refill brings along.
class PowerupSeeder {
public:
    explicit PowerupSeeder(LevelManager& level) : level(level) {}

    // The kinds that may still come in this refill.
    void SetupPowerupTypesList();
    void SetupPowerupPatternTypesList();
    void UpdatePowerupPatternCounts();
    void ClearPwupPatternCounts();
    // Try to seed next to the piece; on success `randColor` is its colour.
    bool TryGenPowerup(Item& item, int& randColor);
    bool TryGenPowerupPattern(Item& item, int& randColor);
    // A power-up formed on the board.
    void UpdateOnPowerupsGenerated(ItemsTypes type, Vec2 spawnPosition);

    // Neither the move nor the board has its most.
    bool IsWithinPowerupLimits() const;
    bool IsWithinPatternLimits() const;
    // Whether the running refill may seed; decided by the difficulty.
    bool bCurrFallGenPowerups = false;
    bool bCurrFallGenPowerupPatterns = false;
    int nPowupGeneratedInCurrMove = 0;
    int nPowupPatternsGeneratedInCurrMove = 0;
    std::map<ItemsTypes, int> powupTypeToCountOnGrid;

private:
    LevelManager& level;
};

}  // namespace brisklane
