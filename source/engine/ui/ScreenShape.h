#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

namespace engine {

// Moves its object to another rectangle while the screen has a certain shape. On a very wide screen, objects that are
// anchored at a side move inwards, so that they stay near the middle.
class RectOverride : public Component {
public:
    Vec2 anchor{0.5f, 0.5f}, pivot{0.5f, 0.5f}, at;
    Vec2 size;  // (0, 0) to keep the usual size
    float scale = 1;
    float largest = 1;  // the largest additional scale, used if there is room at the sides
    // False for objects that belong to the edge of the screen, however wide it is.
    bool nearMiddle = true;

    void Enabled() override { LateUpdate(); }  // other code may need the position at once
    void LateUpdate() override;

protected:
    explicit RectOverride(bool (*isOn)()) : isOn(isOn) {}

private:
    void Restore();

    bool (*const isOn)();
    struct Original {
        AnchoredRect rect;
        Vec2 scale;
    };
    std::optional<Original> original;  // the rectangle on other screens, to restore it later
    float beyond = 0;                  // unused width at each side of the screen
};
BOOST_DESCRIBE_STRUCT(RectOverride, (Component), (anchor, pivot, at, size, scale, largest, nearMiddle))

class Landscape : public RectOverride {
public:
    static bool IsOn();
    Landscape() : RectOverride(IsOn) {}
};
BOOST_DESCRIBE_STRUCT(Landscape, (RectOverride), ())

// Applies while the screen is about twice as high as wide, or higher.
class Tall : public RectOverride {
public:
    static bool IsOn();
    Tall() : RectOverride(IsOn) {}
};
BOOST_DESCRIBE_STRUCT(Tall, (RectOverride), ())

// Enlarges its object until its middle part, which has the size `part`, covers the whole parent. Use it for backgrounds
// that must reach the edges of every screen.
class Cover : public Component {
public:
    Vec2 part;

    void Start() override { LateUpdate(); }
    void LateUpdate() override;
};
BOOST_DESCRIBE_STRUCT(Cover, (Component), (part))

}  // namespace engine
