// Components that follow the shape of the screen.
#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

namespace engine {

// Another place for its object's rectangle while the screen has a certain shape. What is anchored at a side of a very
// wide screen comes in from there, so that it stays near the middle.
class ShapedPlace : public Component {
public:
    Vec2 anchor{0.5f, 0.5f}, pivot{0.5f, 0.5f}, at;
    Vec2 size;          // 0: that of other screens
    float scale = 1;    // of its object there
    float largest = 1;  // so much more, once there is room for it at the side
    // Off for what belongs to the screen's edge, however wide that is.
    bool nearMiddle = true;

    void Enabled() override { LateUpdate(); }  // whoever shows the object may ask at once where it is
    void LateUpdate() override;

protected:
    explicit ShapedPlace(bool (*isOn)()) : isOn(isOn) {}

private:
    void PutBack();

    bool (*const isOn)();
    struct Usual {
        AnchoredRect rect;
        Vec2 scale;
    };
    std::optional<Usual> usual;  // the place on other screens, kept meanwhile
    float beyond = 0;            // how much of the screen was left over at each side
};
BOOST_DESCRIBE_STRUCT(ShapedPlace, (Component), (anchor, pivot, at, size, scale, largest, nearMiddle))

// While the screen is wider than high.
class Landscape : public ShapedPlace {
public:
    static bool IsOn();
    Landscape() : ShapedPlace(IsOn) {}
};
BOOST_DESCRIBE_STRUCT(Landscape, (ShapedPlace), ())

// While it is about twice as high as wide, or higher.
class Tall : public ShapedPlace {
public:
    static bool IsOn();
    Tall() : ShapedPlace(IsOn) {}
};
BOOST_DESCRIBE_STRUCT(Tall, (ShapedPlace), ())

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
