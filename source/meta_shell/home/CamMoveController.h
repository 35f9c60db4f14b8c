#pragma once

#include <boost/describe/class.hpp>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Lets what stands behind the home screens drift along a little when their tabs change.
class CamMoveController : public Component {
public:
    void FixedUpdate() override;
    void LateUpdate() override;

private:
    Vec2 cameraPosition;
};
BOOST_DESCRIBE_STRUCT(CamMoveController, (Component), ())

}  // namespace brisklane
