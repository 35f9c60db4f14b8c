#pragma once

#include <boost/describe/class.hpp>
#include <functional>
#include <string_view>

#include "engine/core/Routine.h"
#include "engine/core/WeakRef.h"
#include "engine/scene/Forward.h"

namespace engine {

// A part of a scene object that gives it a behaviour. When its fields are set, these functions are called in order:
// Wake (inside the call that creates or first activates the object), Enabled, Start (once, before its first frame),
// Update (in every frame), Disabled and Destroyed. You only pay for the functions you override.
class Component : public WeakRefTarget {
public:
    // The object that the component belongs to. It is set before Wake, but after the constructor.
    SceneObject& Object() const { return *object; }

    virtual void Wake() {}
    virtual void Enabled() {}
    virtual void Start() {}
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void Disabled() {}
    virtual void Destroyed() {}
    virtual void AppPaused(bool /*paused*/) {}
    virtual void AppFocused(bool /*focused*/) {}
    virtual void AppQuit() {}

    // The component's own switch. For IsActive, its object and all objects above must be active, too.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool on);
    bool IsActive() const;

    // Runs the routine up to its first wait before returning. The routine ends when the object is hidden or destroyed.
    // If the object is hidden already, the routine is not started, and a warning is logged.
    RoutineHandle StartRoutine(Routine routine);
    // Ends all routines of the object, including those of its other components.
    void StopRoutines();
    // Calls a function after `seconds` of game time, but not before the next frame. Hiding the object doesn't cancel
    // the call. Destroying the component does.
    void CallLater(double seconds, std::function<void()> call);

    // Destroys only the component, not its object. References to it become null at once.
    void Destroy();

    // The functions of a frame that a class overrides. The others are never called.
    enum Steps : unsigned { HasUpdate = 1, HasLateUpdate = 2, HasFixedUpdate = 4, HasStart = 8 };
    template <class T>
    static constexpr unsigned StepsOf();

private:
    friend class SceneObject;
    friend class SceneBuilder;
    friend class World;
    // Calls one of the functions above. If it throws, logs the exception with the object's path.
    void CallAndLogErrors(const char* step, void (Component::*call)());

    SceneObject* object = nullptr;
    unsigned steps = 0;
    bool enabled = true;
    bool woken = false;
    bool started = false;
    bool running = false;  // between Enabled and Disabled
    bool listed = false;   // in the World's list of components to update
    long runningSince = 0;
};

BOOST_DESCRIBE_STRUCT(Component, (), ())

template <class T>
constexpr unsigned Component::StepsOf() {
    unsigned steps = 0;
    if constexpr (!std::is_same_v<decltype(&T::Update), void (Component::*)()>) steps |= HasUpdate;
    if constexpr (!std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>) steps |= HasLateUpdate;
    if constexpr (!std::is_same_v<decltype(&T::FixedUpdate), void (Component::*)()>) steps |= HasFixedUpdate;
    if constexpr (!std::is_same_v<decltype(&T::Start), void (Component::*)()>) steps |= HasStart;
    return steps;
}

}  // namespace engine
