#pragma once

#include "engine/core/Geometry.h"
#include "engine/draw/Drawable.h"
#include "engine/motion/AnimatedComponent.h"

namespace engine {

// Something that moves by itself and is seen: on a canvas when it stands on one, else in the world. There 100 of the
// canvas's units are one.
class AnimatedGraphic : public AnimatedComponent {
public:
    // Its place among what is seen in the world.
    SortingLayer layer;
    int order = 0;
    Color color;

    // `toWorld` leads from units of the world, as its parts are measured in them.
    virtual void Draw(Painter& painter, const Affine& toWorld, float alpha) = 0;
    void Wake() override;
    void Destroyed() override;

protected:
    // From its own units to those of the world.
    Affine ToWorld() const;

private:
    WeakRef<Component> inWorld, onCanvas;
};
BOOST_DESCRIBE_STRUCT(AnimatedGraphic, (AnimatedComponent), (layer, order, color))

}  // namespace engine
