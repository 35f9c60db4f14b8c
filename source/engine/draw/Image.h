#pragma once

#include "engine/draw/Canvas.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Sprite.h"

namespace engine {

// Fills its object's rectangle with a picture, whose borders keep their size, or with a plain colour.
class Image : public Graphic {
public:
    Sprite sprite;
    Color color;
    // How much of it is shown, and from which end.
    float fill = 1;
    FillFrom fillFrom = FillFrom::Left;
    // As large as the rectangle allows without being distorted.
    bool keepAspect = false;
    float borderScale = 1;
    // Whether it can be touched, and keeps what lies behind it from being touched.
    bool catchesTouches = true;

    // Gives the object's rectangle the size of the picture.
    void SetNativeSize();
    void Draw(Painter& painter, float alpha) override;
};
BOOST_DESCRIBE_STRUCT(Image, (Component),
                      (sprite, color, fill, fillFrom, keepAspect, borderScale, catchesTouches, SetNativeSize))

}  // namespace engine
