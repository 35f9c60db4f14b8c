#pragma once

#include "engine/core/Geometry.h"
#include "engine/draw/Drawable.h"
#include "engine/motion/AnimatedComponent.h"

namespace engine {

// An animated component that is also drawn: on a canvas if it is below one, otherwise in the world. One of its units is
// one world unit, or 100 units of the canvas.
class AnimatedGraphic : public AnimatedComponent {
public:
    // Its drawing order in the world.
    SortingLayer layer;
    int order = 0;
    Color color;

    // `toWorld` converts from its own units to those of the world.
    virtual void Draw(Painter& painter, const Affine& toWorld, float alpha) = 0;
    void Wake() override;
    void Destroyed() override;

protected:
    Affine ToWorld() const;

private:
    WeakRef<Component> inWorld, onCanvas;
};
BOOST_DESCRIBE_STRUCT(AnimatedGraphic, (AnimatedComponent), (layer, order, color))

}  // namespace engine
