#pragma once

#include "engine/draw/Canvas.h"

namespace engine {

// A mask whose contents fade out towards its upper and lower edge. `above` and `below` are the heights of these areas.
// A scroll view sets them to show that it can be scrolled further.
class FadingMask : public Mask {
public:
    float above = 0;
    float below = 0;
};
BOOST_DESCRIBE_STRUCT(FadingMask, (Mask), (above, below))

}  // namespace engine
