#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace brisklane {

// Lets the clip of a box say when it opens: by the call "InitRewards".
class RewardBoxHandler : public engine::Component {
public:
    std::function<void()> InitRewardsCallback;

    void InitRewards() {
        if (InitRewardsCallback) InitRewardsCallback();
    }
};
BOOST_DESCRIBE_STRUCT(RewardBoxHandler, (engine::Component), (InitRewards))

}  // namespace brisklane
