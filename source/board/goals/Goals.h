#pragma once

#include <vector>

#include "board/level_text/LevelConfig.h"
#include "board/pieces/Square.h"
#include "engine/draw/Sprite.h"

namespace brisklane {

class LevelManager;

// The level's goals, and the flight of what counts for them from the board to the goal's icon.
class Goals {
public:
    explicit Goals(LevelManager& level) : level(level) {}

    // The goal bar for a new board: nothing collected yet.
    void InitTargets();

    // Whether a goal takes the destroyed piece; it then flies to it.
    bool CheckCollectedTarget(Item& item);
    // The same for a broken layer of a cell; 0 is the last one.
    bool CheckCollectedTarget(Square& square, SceneObject* layer, int layerIndx);
    bool CheckCollectedHiddenObjectTarget(Square& square, SceneObject* picture, Sprite sprite, float endScale);
    // Lets something fly to a goal, which counts it when it arrives.
    struct Collectable {
        int targetIndx = -1;
        Vec2 from;
        Sprite sprite;
        Vec2 scale{1, 1};
        float endScale = 0.5f;
        bool bUseNoEffect = false;
    };
    void CollectCollectable(Collectable what);
    void UpdateThrivingTarget();

    std::vector<TargetData>& GetTargets();
    // -1 when the level has no such goal.
    int GetTargetIndx(TargetType type) const;
    // Something on the square still counts for an open goal.
    bool HasTarget(const Square& square) const;
    bool IsItemPendingTarget(const Item& item) const;
    // The colour of an open goal; -1 for none.
    int GetItemColorPendingCollection() const;
    float GetPercentTargetsCompleted(bool bIncludePartial) const;
    bool AllTargetsAchieved() const;

    int nCollectiblesFlying = 0;
    int nIngredientsFlying = 0;
    bool IsCollectableFlying() const { return nCollectiblesFlying > 0; }
    // Background layers still on the board.
    int TargetBlocks = 0;

    void Reset();

private:
    LevelManager& level;
};

}  // namespace brisklane
