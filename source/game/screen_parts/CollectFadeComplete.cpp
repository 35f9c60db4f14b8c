#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// For the animator of something that fades once it was collected: the state of the fade ends with OnStateExit, and the
// object goes.
class CollectFadeComplete : public engine::Component {
public:
    void OnStateExit();
};
BOOST_DESCRIBE_STRUCT(CollectFadeComplete, (engine::Component), (OnStateExit))

DESCRIBE_COMPONENT(CollectFadeComplete);

void CollectFadeComplete::OnStateExit() { Object().Destroy(); }

}  // namespace brisklane
