#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace brisklane {

// Reports when a box opens: the box's animation clip calls "InitRewards".
class RewardBoxHandler : public engine::Component {
public:
    std::function<void()> InitRewardsCallback;

    void InitRewards() {
        if (InitRewardsCallback) InitRewardsCallback();
    }
};
BOOST_DESCRIBE_STRUCT(RewardBoxHandler, (engine::Component), (InitRewards))

}  // namespace brisklane
