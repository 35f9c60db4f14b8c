#pragma once

#include <memory>
#include <vector>

#include "board/goals/GoalItemHolder.h"
#include "board/objects/HitBatches.h"

namespace brisklane {

class ItemGenerator;
struct TargetData;

class ItemGeneratorManager : public GoalItemHolder {
public:
    explicit ItemGeneratorManager(LevelManager& level);
    ~ItemGeneratorManager() override;

    void Reset();
    // Call this after creating the cells.
    void CreateItemGenerators();
    void CreateImages();

    void OnSquareHit(Square& square, bool byPowerup, int matchClr, Square* triggerSq);
    void OnFallComplete();

    void OnItemCollected(int targetIndx) override;
    bool HasPendingTarget(const Square& square, TargetType type) const override;
    // True if there is a generator on the cell, but hits have no effect on it at the moment.
    bool IgnoresHitsOn(const Square& square) const;
    // Adds the cells where propellers should hit the generator on this cell, if an unfinished goal needs its items.
    void AddPropellerTargets(const TargetData& goal, const Square& square, bool ignoreLayerAndStage,
                             std::vector<Cell>& found) const;
    float GetPartialCompletion(TargetType type) const override;

private:
    Routine ProcessBatch(CellHits hits);
    const ItemGenerator* GetItemGeneratorAt(const Square& square) const;
    int PropellerHits(const ItemGenerator& generator, const TargetData& goal) const;

    LevelManager& level;
    std::vector<std::unique_ptr<ItemGenerator>> ItemGenerators;
    HitBatches batches;
    int prevPlayerOpID = -1;
};

}  // namespace brisklane
