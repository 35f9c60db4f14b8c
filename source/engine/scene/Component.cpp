/*
 * Carries out a component's own switch, its routines and delayed calls, and its destruction.
 * Routines are started on and stopped through the object, while delayed calls are tied to the
 * component. The flags `woken` and `running` decide which closing functions Destroy still has to
 * call.
 */
#include "engine/scene/Component.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {

void Component::SetEnabled(bool on) {
    if (enabled == on) return;
    enabled = on;
    // Before Wake, only the flag changes.
    if (Exists() && woken) object->SwitchComponents();
}

bool Component::IsActive() const { return Exists() && enabled && object->IsActive(); }

RoutineHandle Component::StartRoutine(Routine routine) {
    if (!Exists() || !object->IsActive()) {
        LogWarning("Can't start a routine on {}: the object is hidden or destroyed", object->Path());
        return {};
    }
    return Routines::Start(object, std::move(routine));
}

void Component::StopRoutines() { Routines::StopAll(object); }

void Component::CallLater(double seconds, std::function<void()> call) {
    World::CallLater(*this, seconds, std::move(call));
}

void Component::CallAndLogErrors(const char* step, void (Component::*call)()) {
    try {
        (this->*call)();
    } catch (...) {
        LogCurrentException(object->Path() + ", " + step);
    }
}

void Component::Destroy() {
    if (!Exists()) return;
    if (std::exchange(running, false)) CallAndLogErrors("Disabled", &Component::Disabled);
    // Do this only once, even if the component destroys itself in one of these functions.
    if (std::exchange(woken, false)) CallAndLogErrors("Destroyed", &Component::Destroyed);
    Expire();
    auto& siblings = object->components;
    // If Disabled or Destroyed called Destroy again, the entry is gone by now and the loop finds
    // nothing.
    for (auto place = siblings.begin(); place != siblings.end(); ++place) {
        if (place->get() != this) continue;
        // Erasing the entry without this would free the component while its own function is still
        // running.
        World::FreeAfterFrame(std::move(*place));
        siblings.erase(place);
        return;
    }
}

}  // namespace engine
