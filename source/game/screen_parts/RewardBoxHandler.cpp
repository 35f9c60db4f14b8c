/*
 * Applies DESCRIBE_COMPONENT to RewardBoxHandler, whose behaviour is entirely inline.
 */
#include "game/screen_parts/RewardBoxHandler.h"

#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(RewardBoxHandler);

}  // namespace brisklane
