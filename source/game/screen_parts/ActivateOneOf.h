#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace brisklane {

// Shows one of several objects, drawn anew each time that the scene is entered.
class ActivateOneOf : public engine::Component {
public:
    std::vector<engine::Ref<engine::SceneObject>> list;

    void Start() override;
};
BOOST_DESCRIBE_STRUCT(ActivateOneOf, (engine::Component), (list))

}  // namespace brisklane
