#pragma once

#include <span>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"
#include "game/config/records/RewardsData.h"

namespace brisklane {

using namespace engine;

class BoosterCell;

// The boosters that can be taken into a level. `MetaIngameDataBridge` stores the player's choice, and the level uses
// it.
class BoosterRow : public Component {
public:
    // Shows boosters in the order of the level's text. Leaves out tools, which can only be used during the level.
    void Show(std::span<const BoostType> offered);
    bool IsEmpty() const { return cells.empty(); }
    // True if the player has unlocked a booster, and not too many are free anyway.
    bool HasChoice() const;

    // Returns what an ad may bring: only boosters that the player can use here and doesn't have for free.
    BoosterRewardConfig PossibleAdRewards() const;
    // False if the booster isn't in this row.
    bool SelectFree(BoostType booster);

    Template cell;

private:
    std::vector<WeakRef<BoosterCell>> cells;
};
BOOST_DESCRIBE_STRUCT(BoosterRow, (Component), (cell))

}  // namespace brisklane
