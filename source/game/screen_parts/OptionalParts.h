#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// A place that other rooms fill: each of the templates that exists is made below its object, in their order. Writing a
// template of that name is all that it takes to stand there.
class OptionalParts : public Component {
public:
    std::vector<std::string> templates;
    // Shown only while none of them exists.
    Ref<SceneObject> instead;

    void Wake() override;
};
BOOST_DESCRIBE_STRUCT(OptionalParts, (Component), (templates, instead))

}  // namespace brisklane
