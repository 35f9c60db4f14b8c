#pragma once

#include "game/TargetType.h"

namespace brisklane {

class Square;

// Objects of several cells, or what is hidden below them: they still hold something for a goal, beside its pieces and
// layers.
class HoldsGoals {
public:
    virtual ~HoldsGoals() = default;
    // Whether what covers this cell still holds something for the goal.
    virtual bool HasPendingTarget(const Square& /*square*/, TargetType /*type*/) const { return false; }
    // How near these objects are to giving the next thing for the goal, from 0 to 1.
    virtual float GetPartialCompletion(TargetType type) const = 0;
    // Something was collected for the goal.
    virtual void OnItemCollected(int /*targetIndx*/) {}
};

}  // namespace brisklane
