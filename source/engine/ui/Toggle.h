#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Control.h"

namespace engine {

// A group of toggles, of which at most one is on. Players can't turn it off, only choose another one.
class ToggleGroup : public Component {
public:
    // The toggle that is on, or `nullptr`
    Toggle* Chosen() const;
    // Includes hidden toggles.
    std::vector<Toggle*> Members() const;
};
BOOST_DESCRIBE_STRUCT(ToggleGroup, (Component), ())

// A switch that is on or off. Listeners are only notified of real changes, whether by the player or by code.
class Toggle : public Control {
    BOOST_DESCRIBE_CLASS(Toggle, (Control), (change, mark, offMark, group), (), (isOn))
public:
    // A function from the scene file. Its argument is the new state, unless the file names another one.
    NamedCall change;
    Event<bool> changed;
    // Visible while the toggle is on, or off.
    WeakRef<SceneObject> mark, offMark;
    WeakRef<ToggleGroup> group;

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    // Sets the initial state without notifying listeners.
    void SetOnSilently(bool on);

    void Wake() override;
    void Clicked() override;

private:
    void Show();
    bool isOn = false;
};

}  // namespace engine
