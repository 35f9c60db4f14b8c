#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Disables the controls on its object and below it for a moment, so that players notice what has just appeared. Touches
// that begin earlier were meant for whatever it covers.
class TouchDelay : public Component {
public:
    // Adds a delay to the object, or begins it again.
    static void Begin(SceneObject& object);
    bool IsOver() const;

private:
    double end = 0;  // in real time
};

}  // namespace engine
