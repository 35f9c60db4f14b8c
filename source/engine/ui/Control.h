#pragma once

#include <functional>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {

// Something on a canvas that answers the finger. Its rectangle catches touches, and so do the pictures below it.
class Control : public Component {
public:
    bool interactable = true;
    // Played with every click.
    std::string sound;
    // Who plays it; nobody until the game says so.
    static std::function<void(const std::string& sound)> playSound;

    // Whether it answers now: it and all groups around it have to allow it.
    bool CanBeTouched() const;
    // A tap: on release over the control that was pressed.
    void Click();

    // --- one touch, from the press to its end; points of the world
    virtual void TouchBegan(Vec2 /*point*/) {}
    virtual void TouchMoved(Vec2 /*point*/) {}
    // Also when the control was hidden meanwhile or a scrolling list took the touch over.
    virtual void TouchEnded() {}
    virtual void Clicked() {}

    // Off for what is only looked at: touches go through to what lies behind.
    virtual bool CatchesTouches() const { return true; }
    // Whether a finger that moves belongs to it, also when it pressed something inside.
    virtual bool TakesDrags() const { return false; }
    // The wheel is turned over it, so many notches up and to the right; false when that is nothing to it.
    virtual bool WheelTurned(Vec2 /*notches*/) { return false; }
    // Whether a tap does something.
    virtual bool TakesTaps() const { return true; }
};
BOOST_DESCRIBE_STRUCT(Control, (Component), (interactable, sound))

}  // namespace engine
