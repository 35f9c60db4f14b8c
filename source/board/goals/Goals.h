#pragma once

#include <string>
#include <vector>

#include "board/Turn.h"
#include "board/goals/Collectable.h"
#include "board/level_text/LevelConfig.h"
#include "board/pieces/Square.h"
#include "engine/core/Event.h"

namespace brisklane {

class HoldsGoals;

// The level's goals, and the flight of what counts for them from the board to the goal's icon.
class Goals {
public:
    explicit Goals(LevelManager& level) : level(level) {}

    // The goal bar for a new board: nothing collected yet.
    void InitTargets();

    // Whether a goal takes the destroyed piece; it then flies to it.
    bool CheckCollectedTarget(Item& item);
    // The last layer of a cell has broken: it counts at once, and nothing of it flies.
    void CheckCollectedTarget(SquareTypes broken, Vec2 place);
    bool CheckCollectedHiddenObjectTarget(Square& square, SceneObject* picture, Sprite sprite);
    // Counts something for a goal and lets it fly there.
    void CollectCollectable(Collectable what);
    // The goal follows the board: thriving blocks spread.
    void UpdateThrivingTarget();

    std::vector<TargetData>& GetTargets();
    // -1 when the level has no such goal.
    int GetTargetIndx(TargetType type) const;
    // The level has such a goal, or one that is still open.
    bool HasTarget(TargetType type, bool bOnlyPending) const;
    // What the level asks for, in the player's words.
    std::string GetTargetsDescription() const;
    // Something on the square still counts for an open goal. Never true for an ordinary cell, whatever its piece.
    bool HasTarget(const Square& square) const;
    bool IsItemPendingTarget(const Item& item) const;
    // The colour of an open goal; -1 for none.
    int GetItemColorPendingCollection() const;
    // Not a number for a level without goals that have a weight. `bIncludePartial` adds an estimate of how near the
    // next unit of each goal is.
    float GetPercentTargetsCompleted(bool bIncludePartial) const;
    float GetPartialCompletion(TargetType type) const;
    bool AllTargetsAchieved() const;

    // Background layers still on the board.
    int TargetBlocks = 0;

    std::vector<HoldsGoals*> holders;
    // Half of what the goals want is done.
    Event<> OnHalfWay;

private:
    // Whether a goal takes another piece: also one that goes together with the last one that was missing.
    bool Takes(std::size_t goal) const;
    Routine Fly(Collectable what);
    Routine FlyThere(Collectable what);
    void Arrive(const Collectable& what);
    void ReportHalfWay();

    LevelManager& level;
    bool isHalfWayReported = false;
    // By goal: the operation of the player, and the step of its cascade, that met it.
    std::vector<Turn::Step> metAt;
};

}  // namespace brisklane
