#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/Component.h"

namespace engine {

// Shows a part of the world: as high as twice `halfHeight`, as wide as the screen allows. Screen points are in pixels
// from the lower left corner.
class Camera : public Component {
public:
    float halfHeight = 5;
    // Cameras with a higher order draw over the others.
    int order = 0;
    // The back of the picture; the lowest camera's counts.
    Color background{0, 0, 0, 1};
    // What it shows; all layers when empty.
    std::vector<SortingLayer> layers;
    // Stands in while no other camera is switched on, between two scenes for instance.
    bool spare = false;

    // The lowest of those that are switched on; none without any.
    static Camera* Main();
    // Those that are switched on, the lowest first.
    static const std::vector<Camera*>& Shown();

    Vec2 WorldToScreen(Vec2 point) const;
    Vec2 ScreenToWorld(Vec2 point) const;
    float HalfWidth() const;
    // What it sees of the world.
    Rect View() const;

    bool Shows(const SortingLayer& layer) const;
    // To pixels from the upper left corner.
    Affine WorldToPicture() const;

    void Enabled() override;
    void Disabled() override;
};
BOOST_DESCRIBE_STRUCT(Camera, (Component), (halfHeight, order, background, layers, spare))

}  // namespace engine
