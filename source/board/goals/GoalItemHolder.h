#pragma once

#include "game/TargetType.h"

namespace brisklane {

class Square;

// An interface for large obstacles, generators and hidden objects. They can hold something for a goal, in addition to
// the pieces and layers in their cells.
class GoalItemHolder {
public:
    virtual ~GoalItemHolder() = default;
    virtual bool HasPendingTarget(const Square& /*square*/, TargetType /*type*/) const { return false; }
    // How close these objects are to releasing the next item for the goal, from 0 to 1.
    virtual float GetPartialCompletion(TargetType type) const = 0;
    virtual void OnItemCollected(int /*targetIndx*/) {}
};

}  // namespace brisklane
