#pragma once

#include <boost/describe/class.hpp>
#include <functional>
#include <string_view>

#include "engine/core/Routine.h"
#include "engine/core/WeakRef.h"
#include "engine/scene/Forward.h"

namespace engine {

// A piece of behaviour on a scene object. Its life: fields set, Wake (inside the call that creates or first
// activates it), Enabled, Start (once, before its first frame), Update each frame, Disabled, Destroyed.
// Override only what is needed: a component without an Update costs none.
class Component : public WeakRefTarget {
public:
    // The object that it stands on. Known from Wake on: a constructor can't use it.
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

    // The component's own switch. "Active" also asks for its object and all those above.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool on);
    bool IsActive() const;

    // Runs up to its first wait at once. It ends when the object is hidden or destroyed; on a hidden object it is
    // refused with a log line.
    RoutineHandle StartRoutine(Routine routine);
    // Ends all routines of the object, those of its other components too.
    void StopRoutines();
    // Calls after `seconds` of game time, in a later frame in any case. Survives hiding, not destruction.
    void CallLater(double seconds, std::function<void()> call);

    // Destroys the component alone; references to it are none at once.
    void Destroy();

    // Which steps a class overrides, so that the others are never called.
    enum Steps : unsigned { HasUpdate = 1, HasLateUpdate = 2, HasFixedUpdate = 4, HasStart = 8, HasNotices = 16 };
    template <class T>
    static constexpr unsigned StepsOf();

private:
    friend class SceneObject;
    friend class SceneBuilder;
    friend class World;
    // Calls a step of its life; what it throws is logged with the object's path.
    void Tell(const char* step, void (Component::*call)());

    SceneObject* object = nullptr;
    unsigned steps = 0;
    bool enabled = true;
    bool woken = false;
    bool started = false;
    bool running = false;  // between Enabled and Disabled
    bool listed = false;   // stands in the world's list of those to update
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
    if constexpr (!std::is_same_v<decltype(&T::AppPaused), void (Component::*)(bool)> ||
                  !std::is_same_v<decltype(&T::AppFocused), void (Component::*)(bool)> ||
                  !std::is_same_v<decltype(&T::AppQuit), void (Component::*)()>)
        steps |= HasNotices;
    return steps;
}

}  // namespace engine
