/*
 * Decides whether a control can be touched, and turns an accepted tap into its sound and then
 * Clicked.
 */
#include "engine/ui/Control.h"

#include "engine/core/Singleton.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/TouchDelay.h"

namespace engine {

std::function<void(const std::string&)> Control::playSound;
static const OnProcessReset forget([] { Control::playSound = {}; });

bool Control::CanBeTouched() const {
    if (!interactable || !IsActive()) return false;
    // Starts at the control's own object, so a CanvasGroup or TouchDelay there counts too. A
    // disabled group blocks nothing, even with interactable off.
    for (const SceneObject* above = &Object(); above; above = above->Parent()) {
        if (const auto* group = above->Get<CanvasGroup>(); group && group->IsEnabled() && !group->interactable)
            return false;
        if (const auto* delay = above->Get<TouchDelay>(); delay && !delay->IsOver()) return false;
    }
    return true;
}

void Control::Click() {
    if (!CanBeTouched()) return;
    if (playSound && !sound.empty()) playSound(sound);
    Clicked();
}

}  // namespace engine
