#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Control.h"

namespace engine {

// Of the toggles that name this group one at most is on.
class ToggleGroup : public Component {
public:
    // Whether a tap may switch the last one off.
    bool canBeEmpty = false;

    // The one that is on; none when all are off.
    Toggle* Chosen() const;
    // Hidden ones too.
    std::vector<Toggle*> Members() const;
};
BOOST_DESCRIBE_STRUCT(ToggleGroup, (Component), (canBeEmpty))

// Is on or off. Listeners hear of real changes only, whoever made them.
class Toggle : public Control {
    BOOST_DESCRIBE_CLASS(Toggle, (Control), (change, mark, offMark, group), (), (isOn))
public:
    // The scene file's call gets the new state as its argument, unless it names one.
    NamedCall change;
    Event<bool> changed;
    // Shown while it is on, or off.
    WeakRef<SceneObject> mark, offMark;
    WeakRef<ToggleGroup> group;

    bool IsOn() const { return isOn; }
    void SetOn(bool on);
    // For a start value that nobody should hear of.
    void SetOnSilently(bool on);

    void Wake() override;
    void Clicked() override;

private:
    void Show();
    bool isOn = false;
};

}  // namespace engine
