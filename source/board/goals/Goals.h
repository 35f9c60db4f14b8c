#pragma once

#include <string>
#include <vector>

#include "board/Turn.h"
#include "board/goals/Collectable.h"
#include "board/level_text/LevelConfig.h"
#include "board/pieces/Square.h"
#include "engine/core/Event.h"

namespace brisklane {

class GoalItemHolder;

// The level's goals, and everything that flies from the board to their icons.
class Goals {
public:
    explicit Goals(LevelManager& level) : level(level) {}

    void InitTargets();

    // Counts a destroyed piece for the first goal that needs it, and lets it fly there. Returns false if no goal needs
    // it.
    bool CheckCollectedTarget(Item& item);
    // Counts a cell whose last layer has broken. Nothing flies to the goal.
    void CheckCollectedTarget(SquareTypes broken, Vec2 place);
    bool CheckCollectedHiddenObjectTarget(Square& square, SceneObject* image, Sprite sprite);
    void CollectCollectable(Collectable what);
    // Call this when the number of vines on the board has changed.
    void UpdateThrivingTarget();

    std::vector<TargetData>& GetTargets();
    // -1 if the level has no such goal.
    int GetTargetIndx(TargetType type) const;
    // With `bOnlyPending`, only an unfinished goal counts.
    bool HasTarget(TargetType type, bool bOnlyPending) const;
    std::string GetTargetsDescription() const;
    // True if something in the cell still counts for an unfinished goal. Always false for cells without an obstacle,
    // whatever their piece.
    bool HasTarget(const Square& square) const;
    bool IsItemPendingTarget(const Item& item) const;
    // The colour of an unfinished goal, or -1.
    int GetItemColorPendingCollection() const;
    // The finished part of all goals, in percent. `bIncludePartial` adds an estimate of how close the next unit of each
    // goal is. NaN if no goal has a weight.
    float GetPercentTargetsCompleted(bool bIncludePartial) const;
    float GetPartialCompletion(TargetType type) const;
    bool AllTargetsAchieved() const;

    // Ground layers that are left on the board.
    int TargetBlocks = 0;

    std::vector<GoalItemHolder*> holders;
    Event<> OnHalfWay;

private:
    // True if the goal still takes pieces, even if they are only destroyed together with the last one that it needed.
    bool Takes(std::size_t goal) const;
    Routine Fly(Collectable what);
    Routine FlyAndCount(Collectable what);
    void OnArrived(const Collectable& what);
    void ReportHalfWay();

    LevelManager& level;
    bool isHalfWayReported = false;  // once per scene, not per board
    // For each goal, the step of the cascade that finished it.
    std::vector<Turn::Step> finishedAt;
};

}  // namespace brisklane
