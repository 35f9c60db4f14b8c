/*
 * Switches the background of a row by comparing its step with the one being filled, either at once
 * or with a fade.
 */
#include "progression/StepLooks.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(StepLooks);

constexpr float fadeSeconds = 0.5f;

void StepLooks::Show(int step, int filled) {
    coming->Object().SetActive(step > filled);
    current->Object().SetActive(step == filled);
    full->Object().SetActive(step < filled);
}

void StepLooks::Change(int step, int filled) {
    Image& shown = step < filled ? *full : step == filled ? *current : *coming;
    shown.Object().SetActive(true);
    shown.color.a = 0;
    // The old background stays active until the fade ends, and only then does `Show` hide it. The
    // weak reference covers a row that is destroyed in the meantime.
    Tween::Fade(shown.Object(), 1, fadeSeconds, {.unscaled = true, .end = [self = WeakRef(this), step, filled] {
                                                     if (self) self->Show(step, filled);
                                                 }});
}

}  // namespace brisklane
