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

    Ref<Label> coins;
    Ref<SceneObject> rows;
    Template row;
    // So many rows stand side by side; more of them become smaller. 0: they go on in the next line.
    int fitting = 0;

private:
    void FitInLine();

    int coinCount = 0;
};
BOOST_DESCRIBE_STRUCT(PackContents, (Component), (coins, rows, row, fitting))

}  // namespace brisklane
