#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// An area, small, as the player has left it. Its object needs a Mask.
class AreaPicture : public Component {
public:
    void Show(std::string areaName);

private:
    Routine Load(std::string areaName);

    Ref<SceneObject> view;
};
BOOST_DESCRIBE_STRUCT(AreaPicture, (Component), ())

}  // namespace brisklane
