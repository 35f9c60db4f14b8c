#pragma once

#include <boost/describe/class.hpp>
#include <functional>

#include "engine/draw/Label.h"
#include "engine/scene/SceneFile.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

using namespace engine;

// What a pack holds: its coins in large letters, everything else as rows.
class PackContents : public Component {
public:
    void Show(const GenericRewardData& reward);
    // All of it flies to where the player keeps it.
    void FlyAway();

    // Its parent is hidden for a pack without coins.
    Ref<Label> coins;
    Ref<SceneObject> rows;
    Template row;

private:
    int coinCount = 0;
};
BOOST_DESCRIBE_STRUCT(PackContents, (Component), (coins, rows, row))

}  // namespace brisklane
