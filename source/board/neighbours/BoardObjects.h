#pragma once

#include "board/BoardTypes.h"
#include "engine/core/Geometry.h"
#include "engine/core/Neighbour.h"

namespace brisklane {

class LevelConfig;
class Square;

// The things on the board that cover several cells: what the level asks of each kind.
class BoardObjects {
public:
    virtual ~BoardObjects() = default;

    // From the level's text, before the cells are built.
    virtual void Load(const LevelConfig& /*level*/) {}
    // Corrects the kinds of the cells under its objects.
    virtual void FixSquaresObstacleType(LevelConfig& /*level*/) {}
    // When the cells stand.
    virtual void CreateObjects() {}

    virtual void OnSquareHit(Square& /*square*/, bool /*byPowerup*/, int /*matchClr*/, Square* /*triggerSq*/) {}
    // Hits are being worked off: the cascade waits.
    virtual bool IsProcessing() { return false; }
    // No hit is still on its way into the object: a swap or tap may begin.
    virtual bool IsProcessingFullyCompleted() { return true; }
    // The square of the object under the pointer, for one that covers `square`; else `square`.
    virtual Square* GetSqHit(engine::Vec2 /*worldPoint*/, Square* square) { return square; }
    virtual float GetPartialCompletion(TargetType /*type*/) { return 0; }
};

class LargeObstacles : public BoardObjects, public engine::Neighbour<LargeObstacles> {
public:
    virtual void UpdateColorChangerLayers() {}
    virtual void OnBoosterUsed() {}
};

class ItemGenerators : public BoardObjects, public engine::Neighbour<ItemGenerators> {
public:
    // True once for every fall that a generator asked for.
    virtual bool TakePendingFall() { return false; }
    virtual void OnFallComplete() {}
    virtual void OnItemCollected(int /*targetIndx*/) {}
    virtual bool PlaceOnBoardInProgress() { return false; }
    // The generator on the cell still holds something for this goal; says how many matches it needs.
    virtual bool HasPendingTarget(const Square& /*square*/, TargetType /*type*/, int& /*matchesToCollect*/) {
        return false;
    }
};

}  // namespace brisklane
