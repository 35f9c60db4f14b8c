#pragma once

#include <string_view>
#include <vector>

#include "board/BoardData.h"
#include "engine/core/Geometry.h"

namespace brisklane {

class LevelConfig;
class LevelManager;
class Square;
struct TargetData;

// The machines on the board that give away goal items when they are hit. A level without any is never held up.
class ItemGeneratorManager {
public:
    explicit ItemGeneratorManager(LevelManager& level) : level(level) {}

    // --- in the order in which a level asks
    // Its own line of the level's text; the cells are not built yet.
    void LoadItemGenerators(std::string_view /*text*/) {}
    // Marks the cells under the generators.
    void FixSquaresObstacleType(LevelConfig& /*text*/) {}
    // The cells stand.
    void CreateGenerators() {}

    void OnSquareHit(Square& /*square*/, bool /*byPowerup*/, int /*matchClr*/, Square* /*triggerSq*/) {}
    // Hits are being worked off: the cascade waits.
    bool IsProcessing() const { return false; }
    // No hit is still on its way into a generator: a swap, tap or booster may begin.
    bool IsProcessingFullyCompleted() const { return true; }
    bool PlaceOnBoardInProgress() const { return false; }
    // The board has settled.
    void OnFallComplete() {}

    // An item has arrived at its goal.
    void OnItemCollected(int /*targetIndx*/) {}
    // The generator on the cell still holds something for this goal; says how many matches it needs.
    bool HasPendingTarget(const Square& /*square*/, TargetType /*type*/, int& /*matchesToCollect*/) const {
        return false;
    }
    // Adds the cells at which a propeller should hit the generator on the cell, for an open goal.
    void AddPropellerTargets(const TargetData& /*goal*/, const Square& /*square*/, bool /*ignoreLayerAndStage*/,
                             std::vector<Cell>& /*found*/) const {}
    // Of a goal, from 0 to 1.
    float GetPartialCompletion(TargetType /*type*/) const { return 0; }
    // The cell under the pointer, of the generator that covers `square`; else `square`.
    Square& GetSqHit(engine::Vec2 /*worldPoint*/, Square& square) const { return square; }

private:
    LevelManager& level;
};

}  // namespace brisklane
