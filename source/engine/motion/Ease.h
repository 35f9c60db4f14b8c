#pragma once

#include <boost/describe/enum.hpp>

namespace engine {

// How a movement spends its time: In starts slowly, Out ends slowly.
enum class Ease {
    Linear,
    Smooth,  // between keys: through them without a kink; else as InOutSine
    Hold,    // stays at the start until the very end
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
    InBack,   // takes a run-up
    OutBack,  // overshoots
    InOutBack,
    OutElastic,
    OutBounce,
};
BOOST_DESCRIBE_ENUM(Ease, Linear, Smooth, Hold, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic,
                    OutCubic, InOutCubic, InExpo, OutExpo, InOutExpo, InBack, OutBack, InOutBack, OutElastic, OutBounce)

// The part of the way that is done after a part of the time; exactly 0 at 0 and 1 at 1.
float Eased(Ease ease, float part);

}  // namespace engine
