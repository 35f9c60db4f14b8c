/*
 * Keeps a label in step with a slider and passes each change on to one callback.
 */
#include "game/screen_parts/SliderWithText.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"
#include "game/texts/NumberText.h"

namespace brisklane {

DESCRIBE_COMPONENT(SliderWithText);

void SliderWithText::OnSliderChange() {
    // The label is written first, so onChange can still replace its text.
    UpdateText();
    if (onChange) onChange(slider->Value());
}

void SliderWithText::UpdateText() {
    text->text = NumberText(slider->Value(), decimals);
    if (!unit.empty()) text->text += " " + unit;
}

}  // namespace brisklane
