#include "game/screen_parts/ObjectReposition.h"

#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(ObjectReposition);

}  // namespace brisklane
