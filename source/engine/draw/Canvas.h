#pragma once

#include "engine/draw/Drawable.h"

namespace engine {

class SceneObject;

// A component that is drawn by the canvas above it, parents before children, first children first.
class Graphic : public Component {
public:
    // `alpha` is what the groups around it leave.
    virtual void Draw(Painter& /*painter*/, float /*alpha*/) {}
    // For all that stands at and below its object.
    virtual float GroupAlpha() const { return 1; }
    virtual bool ClipsToRect() const { return false; }
};

// Draws the pictures and texts below its object as one. A canvas inside a canvas has its own place in the order.
class Canvas : public Drawable {
public:
    Canvas() { layer = "UI"; }
    void Draw(Painter& painter) override;
};
BOOST_DESCRIBE_STRUCT(Canvas, (Drawable), ())

// Fades everything below it, and keeps it from being touched.
class CanvasGroup : public Graphic {
public:
    float alpha = 1;
    bool interactable = true;
    bool blocksTouches = true;
    float GroupAlpha() const override { return alpha; }
};
BOOST_DESCRIBE_STRUCT(CanvasGroup, (Component), (alpha, interactable, blocksTouches))

// What stands below its object is seen only inside its rectangle.
class Mask : public Graphic {
public:
    bool ClipsToRect() const override { return true; }
};
BOOST_DESCRIBE_STRUCT(Mask, (Component), ())

}  // namespace engine
