#pragma once

#include "engine/draw/Canvas.h"

namespace engine {

// A mask whose contents fade away towards its upper and lower edge, over so much of its height. A scroll view sets it
// where there is more.
class FadingMask : public Mask {
public:
    float above = 0;
    float below = 0;
};
BOOST_DESCRIBE_STRUCT(FadingMask, (Mask), (above, below))

}  // namespace engine
