/*
 * Switches a whole group of toggles between usable and locked in one call.
 */
#include "meta_shell/home/BottomPanel.h"

#include "engine/scene/Describe.h"
#include "engine/ui/Toggle.h"

namespace brisklane {

DESCRIBE_COMPONENT(BottomPanel);

void BottomPanel::SetButtons(bool on) {
    for (const WeakRef<Toggle>& button : actionBtns) button->interactable = on;
}

}  // namespace brisklane
