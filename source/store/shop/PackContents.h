#pragma once

#include "engine/draw/Label.h"
#include "engine/scene/SceneFile.h"
#include "game/rewards/GrantReward.h"

namespace brisklane {

using namespace engine;

// The contents of a pack: coins in large letters, everything else in rows.
class PackContents : public Component {
public:
    void Show(const std::vector<RewardItem>& items);
    // Makes the purchased goods fly to the places where the player keeps them.
    void FlyAway(const GrantedReward& goods);

    WeakRef<Label> coins;
    WeakRef<SceneObject> rows;
    Template row;
    // The number of rows that fit next to each other. If there are more, they become smaller. 0 means that they
    // continue on the next line.
    int fitting = 0;

private:
    void FitInLine();
};
BOOST_DESCRIBE_STRUCT(PackContents, (Component), (coins, rows, row, fitting))

}  // namespace brisklane
