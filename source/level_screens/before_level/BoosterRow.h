#pragma once

#include <span>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"
#include "game/config/records/RewardsData.h"

namespace brisklane {

using namespace engine;

class BoosterCell;

// The boosters that can be taken into a level. What is chosen stands in MetaIngameDataBridge; the level spends it.
class BoosterRow : public Component {
public:
    // Shows the boosters in the order of the level's text, which also lists the tools of the level itself: these are
    // left out.
    void Show(std::span<const BoostType> offered);
    bool IsEmpty() const { return cells.empty(); }
    // There is something to choose: a booster that the player has unlocked, and not all of them free anyway.
    bool HasChoice() const;

    // What an advert may bring: those that the player may use here.
    BoosterRewardConfig FreeOnes() const;
    // Takes a booster along for nothing. False when it has no place here.
    bool TakeFree(BoostType booster);

    Template cell;

private:
    std::vector<WeakRef<BoosterCell>> cells;
};
BOOST_DESCRIBE_STRUCT(BoosterRow, (Component), (cell))

}  // namespace brisklane
