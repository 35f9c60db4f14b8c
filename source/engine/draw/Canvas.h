#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Drawable.h"

namespace engine {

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
// One that lies in no other rectangle covers what the main camera sees, in units of which the screen has about
// 1080 by 1920.
class Canvas : public Drawable {
public:
    static constexpr Vec2 reference{1080, 1920};

    // 0: always 1080 wide; 1: always 1920 high; below 0: at least both, whatever the screen's shape.
    float match = -1;
    // Off for one that stands in the world like any other object, in a size of its own.
    bool fitsScreen = true;
    // Whether anything on it can be touched.
    bool catchesTouches = true;

    Canvas() { layer = "UI"; }
    void Enabled() override;
    void Disabled() override;
    void Draw(Painter& painter) override;
    // Follows the camera and the window.
    void Fit();

    // Those that are switched on, the one that is drawn last first.
    static std::vector<Canvas*> FromFront();
};
BOOST_DESCRIBE_STRUCT(Canvas, (Drawable), (match, fitsScreen, catchesTouches))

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
