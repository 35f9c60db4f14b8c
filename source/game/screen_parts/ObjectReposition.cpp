/*
 * Copies the world position of targetObject to its own object at every Update; targetObject must
 * be set, because it is used without a check.
 */
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

class ObjectReposition : public engine::Component {
public:
    engine::WeakRef<engine::SceneObject> targetObject;

    void Update() override { Object().SetWorldPosition(targetObject->WorldPosition()); }
};
BOOST_DESCRIBE_STRUCT(ObjectReposition, (engine::Component), (targetObject))

DESCRIBE_COMPONENT(ObjectReposition);

}  // namespace brisklane
