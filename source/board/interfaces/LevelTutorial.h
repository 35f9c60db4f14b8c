#pragma once

#include "engine/core/ServiceInterface.h"
#include "game/BoostType.h"

namespace brisklane {

class Item;
class Square;

// The tutorials during a level. They can restrict the player's moves, and are notified of each move.
class LevelTutorial : public engine::ServiceInterface<LevelTutorial> {
public:
    virtual bool IsStepPending() { return false; }
    virtual bool AllowsTap(const Square& /*square*/) { return true; }
    virtual bool AllowsDoubleTap(const Item& /*item*/) { return true; }
    virtual bool AllowsSwap(const Item& /*dragged*/, const Item& /*other*/) { return true; }
    virtual bool AllowsBooster(BoostType /*kind*/) { return true; }

    virtual void OnBoosterActivated() {}
    virtual void OnItemTapped() {}
    virtual void OnItemDoubleTapped() {}
    virtual void OnItemSwaped() {}
    virtual void OnLevelCompleted() {}
};

}  // namespace brisklane
