#include "progression/areas/DecorativeController.h"

#include "engine/scene/Describe.h"
#include "progression/areas/DecorationMotion.h"

namespace brisklane {

DESCRIBE_COMPONENT(DecorativeController);

void DecorativeController::Activate(float delay, const std::string& clip) {
    PlayerOf(Object()).Sample(clip);
    CallLater(delay, [this, clip] { PlayerOf(Object()).Play(clip); });
}

}  // namespace brisklane
