#pragma once

#include <boost/describe/class.hpp>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {

// An area of a scene object that can be found by a point, such as a piece under the finger.
class BoxCollider : public Component {
public:
    Vec2 offset;  // of its middle
    Vec2 size{1, 1};

    bool Contains(Vec2 worldPoint) const;
    void Enabled() override;
    void Disabled() override;
};
BOOST_DESCRIBE_STRUCT(BoxCollider, (Component), (offset, size))

// The one nearest to the viewer, by the depth of its object; of equals the one that was switched on last.
BoxCollider* ColliderAt(Vec2 worldPoint);

}  // namespace engine
