#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/Component.h"

namespace engine {

// Shows a part of the world that is twice `halfHeight` high, and as wide as the screen allows. Screen positions are in
// pixels from the lower left corner.
class Camera : public Component {
public:
    float halfHeight = 5;
    // Cameras with a higher order draw over the others.
    int order = 0;
    // Only the lowest camera's colour is used.
    Color background{0, 0, 0, 1};
    // The layers that the camera shows, or empty for all.
    std::vector<SortingLayer> layers;
    // True if the camera is only used while no other one is enabled, for example between two scenes.
    bool spare = false;

    // The first camera of `Active`, or `nullptr`.
    static Camera* Main();
    // The enabled cameras, lowest order first. Leaves out spare ones, unless there are no others.
    static const std::vector<Camera*>& Active();

    Vec2 WorldToScreen(Vec2 point) const;
    Vec2 ScreenToWorld(Vec2 point) const;
    float HalfWidth() const;
    Rect View() const;

    bool Shows(const SortingLayer& layer) const;
    // Converts world positions to pixels from the upper left corner.
    Affine WorldToPixels() const;

    void Enabled() override;
    void Disabled() override;
};
BOOST_DESCRIBE_STRUCT(Camera, (Component), (halfHeight, order, background, layers, spare))

}  // namespace engine
