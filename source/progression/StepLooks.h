#pragma once

#include "engine/draw/Image.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

// The three grounds of a row in a list of steps: still to come, being filled, full. One of them is shown; in the
// template each stands in front of the one before.
class StepLooks : public engine::Component {
public:
    engine::WeakRef<engine::Image> coming, current, full;

    // For step `step` while `filled` is being filled.
    void Show(int step, int filled);
    // The same, with the new ground growing over the old one.
    void Change(int step, int filled);
};
BOOST_DESCRIBE_STRUCT(StepLooks, (engine::Component), (coming, current, full))

}  // namespace brisklane
