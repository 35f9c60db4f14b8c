#pragma once

#include "engine/draw/Canvas.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Sprite.h"

namespace engine {

// Fills its object's rectangle with a sprite, whose borders keep their size, or with a plain colour.
class Image : public Graphic {
public:
    Sprite sprite;
    Color color;
    // How much of the image is shown (0 to 1), and from which side.
    float fill = 1;
    FillFrom fillFrom = FillFrom::Left;
    // If true, the image keeps its proportions, and is as large as the rectangle allows.
    bool keepAspect = false;
    float borderScale = 1;
    // If true, the image can be touched, and touches don't reach what is behind it.
    bool catchesTouches = true;

    void SetNativeSize();
    void Draw(Painter& painter, float alpha) override;
};
BOOST_DESCRIBE_STRUCT(Image, (Component),
                      (sprite, color, fill, fillFrom, keepAspect, borderScale, catchesTouches, SetNativeSize))

}  // namespace engine
