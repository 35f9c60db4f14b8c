#pragma once

#include "engine/core/Neighbour.h"
#include "engine/core/Routine.h"
#include "game/BoostType.h"

namespace brisklane {

class Item;
class Square;

// The boosters of a level, their buttons and effects.
class Boosters : public engine::Neighbour<Boosters> {
public:
    // The armed booster's kind; None when none is.
    virtual BoostType Armed() { return BoostType::None; }
    // Spends the armed booster.
    virtual void Consume() {}
    // Puts it back unspent.
    virtual void UnCheckBoost() {}
    virtual void UnLockBoosts() {}
    // A booster's animation is running.
    virtual bool IsActive() { return false; }

    virtual void InitBoosts() {}
    // A press on the board with a booster armed that acts on what is pressed. The effect blocks the input and starts
    // the cascade when it ends.
    virtual void OnSquarePressed(Square& /*square*/) {}
    virtual void OnItemPressed(Item& /*item*/) {}

    // Places the boosters chosen before the level, then lets the plane drop its own.
    virtual engine::Routine corSetPreBoosts(float /*delay*/) { return {}; }
    // Those that come with extra moves.
    virtual void SetContinueBoosts() {}
};

}  // namespace brisklane
