#pragma once

#include "engine/scene/ComponentType.h"

namespace engine {

// Handles the back key for a canvas that covers everything while it is shown. Add it to the object of the canvas. If
// several canvases have one, only the frontmost receives the key.
class BackKey : public Component {
public:
    NamedCall press;  // if empty, the key does nothing

    // Called in the Input step.
    static void Read();
};
BOOST_DESCRIBE_STRUCT(BackKey, (Component), (press))

}  // namespace engine
