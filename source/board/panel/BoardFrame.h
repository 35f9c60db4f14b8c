#pragma once

#include <boost/describe/class.hpp>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"

namespace engine {
class SceneObject;
}

namespace brisklane {

using namespace engine;

// Moves the level's camera so that the board fills the room between the panel and the controls.
class BoardFrame : public Component {
public:
    // In units of the canvas, which has at least 1080 by 1920 of them: what is taken above, below and at the sides.
    float above = 350;
    float below = 230;
    float beside = 26;
    float largestCell = 142;
    // Looks over the upper edge of the resting board; hidden where there is no room.
    Ref<SceneObject> visitor;
    float visitorHeight = 120;

    void LateUpdate() override;
};
BOOST_DESCRIBE_STRUCT(BoardFrame, (Component), (above, below, beside, largestCell, visitor, visitorHeight))

}  // namespace brisklane
