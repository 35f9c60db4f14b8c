#include "game/screen_parts/CollectFadeComplete.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(CollectFadeComplete);

void CollectFadeComplete::OnStateExit() { Object().Destroy(); }

}  // namespace brisklane
