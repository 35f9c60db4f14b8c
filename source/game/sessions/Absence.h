#pragma once

#include <optional>

#include "engine/core/Clock.h"

namespace brisklane {

// How long the player was away. A longer absence is kept until the home screen has welcomed the player, whatever short
// ones follow it.
class Absence {
public:
    static void Begin();
    static void End();
    // The longest since it was last asked. Whoever rewards it does so under the same SaveTransaction: then it is
    // rewarded once, whenever the game dies.
    static std::optional<engine::Ticks> Take();
};

}  // namespace brisklane
