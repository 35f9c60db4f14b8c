#pragma once

#include <boost/describe/enum.hpp>

namespace engine {

// How a movement is spread over its time. "In" starts slowly, "Out" ends slowly.
enum class Ease {
    Linear,
    Smooth,  // in curves, without a kink at the keys; otherwise like InOutSine
    Hold,    // stays at the start until the end
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,   // moves back a little first
    OutBack,  // overshoots
    InOutBack,
    OutElastic,
    OutBounce,
};
BOOST_DESCRIBE_ENUM(Ease, Linear, Smooth, Hold, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic,
                    OutCubic, InOutCubic, InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack, OutElastic, OutBounce)

// Returns how much of the distance is covered after a fraction of the time. Returns exactly 0 for 0 and exactly 1 for
// 1.
float Eased(Ease ease, float fraction);

}  // namespace engine
