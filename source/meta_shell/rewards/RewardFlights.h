#pragma once

#include <functional>

#include "game/rewards/GrantReward.h"

namespace engine {

class SceneObject;
}

namespace brisklane {

// Flies copies of a reward's picture to where the player keeps such things: coins and lives into the top bar, whose
// coins count up, everything else to the Play button. Nothing is granted here. `landed` is called once in any case, at
// once where there is no home screen.
void FlyHome(const RewardItem& item, const engine::SceneObject& picture, std::function<void()> landed);

}  // namespace brisklane
