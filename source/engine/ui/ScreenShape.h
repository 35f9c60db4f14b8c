// Components that follow the shape of the screen.
#pragma once

#include <boost/describe/class.hpp>
#include <optional>

#include "engine/scene/SceneObject.h"

namespace engine {

// Another place for its object's rectangle while the screen is wider than high. What is anchored at a side of a very
// wide screen comes in from there, so that it stays near the middle.
class Landscape : public Component {
public:
    static bool IsOn();

    Vec2 anchor{0.5f, 0.5f}, pivot{0.5f, 0.5f}, at;
    Vec2 size;          // 0: that of the upright screen
    float scale = 1;    // of its object there
    float largest = 1;  // so much more, once there is room for it at the side

    void Enabled() override { LateUpdate(); }  // whoever shows the object may ask at once where it is
    void LateUpdate() override;

private:
    std::optional<RectPlace> upright;  // kept meanwhile
    float beyond = 0;                  // how much of the screen was left over at each side
};
BOOST_DESCRIBE_STRUCT(Landscape, (Component), (anchor, pivot, at, size, scale, largest))

// Enlarges its object for as long as a part of this size around its middle would leave some of the parent's rectangle
// uncovered: backgrounds reach the edges of every screen.
class Cover : public Component {
public:
    Vec2 part;

    void Start() override { LateUpdate(); }
    void LateUpdate() override;
};
BOOST_DESCRIBE_STRUCT(Cover, (Component), (part))

}  // namespace engine
