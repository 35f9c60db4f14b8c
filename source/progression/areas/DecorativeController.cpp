/*
 * Puts the part into the pose of the "bounce" clip at once, so that it doesn't show before the
 * delayed clip plays.
 */
#include "progression/areas/DecorativeController.h"

#include "engine/scene/Describe.h"
#include "progression/areas/DecorationMotion.h"

namespace brisklane {

DESCRIBE_COMPONENT(DecorativeController);

void DecorativeController::Activate(float delay) {
    PlayerOf(Object()).Sample("bounce");
    CallLater(delay, [this] { PlayerOf(Object()).Play("bounce"); });
}

}  // namespace brisklane
