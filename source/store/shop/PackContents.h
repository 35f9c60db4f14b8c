#pragma once

#include "engine/draw/Label.h"
#include "engine/scene/SceneFile.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

using namespace engine;

// What a pack holds: its coins in large letters, everything else as rows.
class PackContents : public Component {
public:
    void Show(const std::vector<RewardItem>& items);
    // What was paid for flies from here to where the player keeps it.
    void FlyAway(const GrantedReward& goods);

    WeakRef<Label> coins;
    WeakRef<SceneObject> rows;
    Template row;
    // So many rows stand side by side; more of them become smaller. 0: they go on in the next line.
    int fitting = 0;

private:
    void FitInLine();
};
BOOST_DESCRIBE_STRUCT(PackContents, (Component), (coins, rows, row, fitting))

}  // namespace brisklane
