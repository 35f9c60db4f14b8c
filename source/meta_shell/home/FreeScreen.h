#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace brisklane {

// Calls back once no popup is open or waits for its turn, nobody talks or builds and no curtain falls. Ends with its
// owner.
void WhenScreenIsFree(engine::Component& owner, std::function<void()> free);

}  // namespace brisklane
