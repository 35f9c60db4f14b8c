/*
 * Keeps the progress only in the fill of the object's image, so adding to it and testing for a
 * full bar both start from the capped value.
 */
#include "board/panel/ProgressBarScript.h"

#include <algorithm>

#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(ProgressBarScript);

void ProgressBarScript::UpdateDisplay(float fraction) { Object().Need<Image>().fill = std::min(fraction, 1.0f); }

bool ProgressBarScript::IsFull() {
    if (Value() < 1) return false;
    ResetBar();
    return true;
}

float ProgressBarScript::Value() const { return Object().Need<Image>().fill; }

}  // namespace brisklane
