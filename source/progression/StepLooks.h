#pragma once

#include "engine/draw/Image.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

// The backgrounds of a row in a list of steps: still to come, being filled, and full. Only one is active. In the
// template, each is in front of the previous one.
class StepLooks : public engine::Component {
public:
    engine::WeakRef<engine::Image> coming, current, full;

    // Shows the background of `step` while the step `filled` is being filled.
    void Show(int step, int filled);
    // Like `Show`, but fades the new background in.
    void Change(int step, int filled);
};
BOOST_DESCRIBE_STRUCT(StepLooks, (engine::Component), (coming, current, full))

}  // namespace brisklane
