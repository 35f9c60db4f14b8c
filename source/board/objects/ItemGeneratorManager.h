#pragma once

#include <memory>
#include <vector>

#include "board/goals/HoldsGoals.h"
#include "board/objects/HitBatches.h"

namespace brisklane {

class ItemGenerator;
struct TargetData;

// The plants and houses on the board that give away goal items when they are hit. A level without any is never held up.
class ItemGeneratorManager : public HoldsGoals {
public:
    explicit ItemGeneratorManager(LevelManager& level);
    ~ItemGeneratorManager() override;

    // Forgets those of the last board.
    void Reset();
    // Called once the cells stand.
    void CreateItemGenerators();
    void CreatePictures();

    void OnSquareHit(Square& square, bool byPowerup, int matchClr, Square* triggerSq);
    // The board has settled.
    void OnFallComplete();

    void OnItemCollected(int targetIndx) override;
    bool HasPendingTarget(const Square& square, TargetType type) const override;
    // A generator stands on the cell, but no hit does anything to it now.
    bool IsDeafTo(const Square& square) const;
    // Adds the cells at which a propeller should hit the generator on the cell, for an open goal.
    void AddPropellerTargets(const TargetData& goal, const Square& square, bool ignoreLayerAndStage,
                             std::vector<Cell>& found) const;
    float GetPartialCompletion(TargetType type) const override;

private:
    Routine WorkOff(CellHits hits);
    const ItemGenerator* GetItemGeneratorAt(const Square& square) const;
    int HitsWanted(const ItemGenerator& generator, const TargetData& goal) const;

    LevelManager& level;
    std::vector<std::unique_ptr<ItemGenerator>> ItemGenerators;
    HitBatches batches;
    int prevPlayerOpID = -1;
};

}  // namespace brisklane
