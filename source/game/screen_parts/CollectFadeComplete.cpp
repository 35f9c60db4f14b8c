#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Destroys a collected object when it has faded out. The animator's fade state calls `OnStateExit` when it ends.
class CollectFadeComplete : public engine::Component {
public:
    void OnStateExit();
};
BOOST_DESCRIBE_STRUCT(CollectFadeComplete, (engine::Component), (OnStateExit))

DESCRIBE_COMPONENT(CollectFadeComplete);

void CollectFadeComplete::OnStateExit() { Object().Destroy(); }

}  // namespace brisklane
