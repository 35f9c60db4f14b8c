#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "board/objects/HitBatches.h"
#include "board/objects/ObjectTexts.h"
#include "engine/core/Geometry.h"

namespace brisklane {

class ItemGenerator;
class LevelConfig;
class LevelManager;
class Square;
struct TargetData;

// The plants and houses on the board that give away goal items when they are hit. A level without any is never held up.
class ItemGeneratorManager {
public:
    explicit ItemGeneratorManager(LevelManager& level);
    ~ItemGeneratorManager();

    // --- in the order in which a level asks
    // Its own line of the level's text; the cells are not built yet.
    void LoadItemGenerators(std::string_view text);
    // Marks the cells under the generators, and leaves out what has no place.
    void FixSquaresObstacleType(LevelConfig& text);
    // The cells stand.
    void CreateGenerators();
    void CreatePictures();

    void OnSquareHit(Square& square, bool byPowerup, int matchClr, Square* triggerSq);
    // Hits are being worked off: the cascade waits.
    bool IsProcessing() const;
    // Nothing is on its way into or out of a generator: a swap, tap or booster may begin.
    bool IsProcessingFullyCompleted() const;
    bool PlaceOnBoardInProgress() const;
    // The board has settled.
    void OnFallComplete();

    // An item has arrived at its goal.
    void OnItemCollected(int targetIndx) { UpdateTargetsReached(targetIndx, false); }
    // The goal has changed, or is about to when what flies to it arrives.
    void UpdateTargetsReached(int targetIndx, bool bCollecting);
    // The generator on the cell still holds something for this goal; says how many matches it needs.
    bool HasPendingTarget(const Square& square, TargetType type, int& matchesToCollect) const;
    // Adds the cells at which a propeller should hit the generator on the cell, for an open goal.
    void AddPropellerTargets(const TargetData& goal, const Square& square, bool ignoreLayerAndStage,
                             std::vector<Cell>& found) const;
    // Of a goal, from 0 to 1.
    float GetPartialCompletion(TargetType type) const;

private:
    Routine WorkOff(CellHits hits);
    const ItemGenerator* GetItemGeneratorAt(const Square& square) const;
    int HitsWanted(const ItemGenerator& generator, const TargetData& goal) const;

    LevelManager& level;
    std::vector<ItemGeneratorText> texts;
    std::vector<std::unique_ptr<ItemGenerator>> ItemGenerators;
    HitBatches batches;
    int prevPlayerOpID = -1;
};

}  // namespace brisklane
