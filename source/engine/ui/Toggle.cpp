/*
 * Switches marks on and off with a state, and keeps a group to one chosen toggle by turning off
 * the others whenever a member turns on. Groups store no list: each query searches the scenes for
 * toggles that point to them.
 */
#include "engine/ui/Toggle.h"

#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"

namespace engine {

DESCRIBE_COMPONENT(Toggle);
DESCRIBE_COMPONENT(ToggleGroup);

std::vector<Toggle*> ToggleGroup::Members() const {
    std::vector<Toggle*> members = Scenes::FindAll<Toggle>(true);
    std::erase_if(members, [this](const Toggle* toggle) { return toggle->group != this; });
    return members;
}

Toggle* ToggleGroup::Chosen() const {
    for (Toggle* member : Members())
        if (member->IsOn()) return member;
    return nullptr;
}

void Toggle::Wake() { Show(); }

void Toggle::Show() {
    if (mark) mark->SetActive(isOn);
    if (offMark) offMark->SetActive(!isOn);
}

void Toggle::SetOnSilently(bool on) {
    isOn = on;
    Show();
}

void Toggle::SetOn(bool on) {
    if (on == isOn) return;
    const WeakRef<Toggle> self(this);
    SetOnSilently(on);
    // Turn off the others first, so that their contents are hidden before this one shows its own.
    if (on && group) {
        const std::vector<Toggle*> members = group->Members();
        // Listeners of one toggle may destroy others, so the raw pointers become weak references
        // before the first call.
        std::vector<WeakRef<Toggle>> others(members.begin(), members.end());
        for (const WeakRef<Toggle>& other : others)
            if (other && other != this) other->SetOn(false);
    }
    if (self && !change.IsEmpty()) change.Call(Object(), on ? "true" : "false");
    if (self) changed(on);
}

void Toggle::Clicked() {
    // A second tap on the chosen toggle must not leave the group without a choice.
    if (isOn && group) return;
    SetOn(!isOn);
}

}  // namespace engine
