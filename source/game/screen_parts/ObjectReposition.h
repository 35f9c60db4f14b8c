/*
 * Makes an object follow the position of targetObject at every Update, without changing its
 * rotation, and needs a target from the first Update on.
 */
#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneObject.h"

namespace brisklane {

// Stands wherever another object does.
class ObjectReposition : public engine::Component {
public:
    engine::Ref<engine::SceneObject> targetObject;

    void Update() override { Object().SetWorldPosition(targetObject->WorldPosition()); }
};
BOOST_DESCRIBE_STRUCT(ObjectReposition, (engine::Component), (targetObject))

}  // namespace brisklane
