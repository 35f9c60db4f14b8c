#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Drawable.h"

namespace engine {

// A component that is drawn by the canvas above it. Parents are drawn before their children.
class Graphic : public Component {
public:
    // `alpha` combines the alpha of all groups on this object and above it.
    virtual void Draw(Painter& /*painter*/, float /*alpha*/) {}
    // GroupAlpha and ClipsToRect apply to this object and everything below it.
    virtual float GroupAlpha() const { return 1; }
    virtual bool ClipsToRect() const { return false; }
};

// Draws the images and texts below its object together. A canvas inside another canvas is sorted separately. Unless it
// is inside another rectangle, a canvas covers the view of the main camera. It is then at least 1080 units wide and
// 1920 units high, see `match`.
class Canvas : public Drawable {
public:
    static constexpr Vec2 reference{1080, 1920};

    // How the canvas fits the screen. 0: always 1080 units wide. 1: always 1920 units high. Below 0: at least as large
    // as both, whatever the shape of the screen.
    float match = -1;
    // False if the canvas is an object in the world, with its own size.
    bool fitsScreen = true;
    // False if nothing on it can be touched.
    bool catchesTouches = true;

    Canvas() { layer = "UI"; }
    void Enabled() override;
    void Disabled() override;
    void Draw(Painter& painter) override;
    void Fit();

    // All enabled canvases, from front to back.
    static std::vector<Canvas*> FrontToBack();
};
BOOST_DESCRIBE_STRUCT(Canvas, (Drawable), (match, fitsScreen, catchesTouches))

// Fades its object and everything below it.
class CanvasGroup : public Graphic {
public:
    float alpha = 1;
    bool interactable = true;   // if false, all controls are disabled
    bool blocksTouches = true;  // if false, touches pass through to whatever is behind
    float GroupAlpha() const override { return alpha; }
};
BOOST_DESCRIBE_STRUCT(CanvasGroup, (Component), (alpha, interactable, blocksTouches))

// Clips its object and everything below it to its rectangle.
class Mask : public Graphic {
public:
    bool ClipsToRect() const override { return true; }
};
BOOST_DESCRIBE_STRUCT(Mask, (Component), ())

}  // namespace engine
