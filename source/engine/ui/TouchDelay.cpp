/*
 * Stores the end of a wait in the object's TouchDelay, reusing an existing one so that a repeated
 * call restarts the wait.
 */
#include "engine/ui/TouchDelay.h"

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

namespace engine {

constexpr double seconds = 0.6;

void TouchDelay::Begin(SceneObject& object) {
    auto* delay = object.Get<TouchDelay>();
    if (!delay) delay = &object.Add<TouchDelay>();
    delay->end = Clock::RealTime() + seconds;
}

bool TouchDelay::IsOver() const { return Clock::RealTime() >= end; }

}  // namespace engine
