#pragma once

#include <functional>

#include "game/rewards/GrantReward.h"

namespace engine {

class SceneObject;
}

namespace brisklane {

// Lets copies of a reward's image fly to their place: currencies and lives to the top bar, everything else to the Play
// button. It doesn't grant anything. `landed` is called exactly once, and immediately if there is no such place.
void FlyReward(const RewardItem& item, const engine::SceneObject& picture, std::function<void()> landed);

}  // namespace brisklane
