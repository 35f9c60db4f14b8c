#pragma once

#include <functional>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {

// A part of a canvas that reacts to touches. Touches on its rectangle and on images below it count.
class Control : public Component {
public:
    bool interactable = true;
    std::string sound;
    // Plays the sounds of all controls. Empty until the game sets it.
    static std::function<void(const std::string& sound)> playSound;

    // True if this control and all groups around it accept touches now.
    bool CanBeTouched() const;
    // Handles a tap: the finger was pressed and released over this control.
    void Click();

    // --- a touch, from the press to its end. Points are in the world.
    virtual void TouchBegan(Vec2 /*point*/) {}
    virtual void TouchMoved(Vec2 /*point*/) {}
    // Also called if the control was hidden during the touch, or if a scroll view took over the touch.
    virtual void TouchEnded() {}
    virtual void Clicked() {}

    // If false, touches pass through to whatever is behind the control.
    virtual bool CatchesTouches() const { return true; }
    // True if the control handles drags, even if they start on another control inside it.
    virtual bool TakesDrags() const { return false; }
    // Called when the wheel is turned over the control. Up and right are positive. Returns false if the control doesn't
    // use the wheel.
    virtual bool WheelTurned(Vec2 /*notches*/) { return false; }
    // True if a tap on the control does something.
    virtual bool TakesTaps() const { return true; }
};
BOOST_DESCRIBE_STRUCT(Control, (Component), (interactable, sound))

}  // namespace engine
