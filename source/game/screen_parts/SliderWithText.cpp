#include "game/screen_parts/SliderWithText.h"

#include <fmt/format.h>
#include <locale>

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Slider.h"

namespace brisklane {

DESCRIBE_COMPONENT(SliderWithText);

namespace {

struct InThousands : std::numpunct<char> {
    char do_thousands_sep() const override { return ','; }
    std::string do_grouping() const override { return "\3"; }
};

}  // namespace

void SliderWithText::OnSliderChange() {
    UpdateText();
    if (onChange) onChange(slider->Value());
}

void SliderWithText::UpdateText() {
    static const std::locale grouped(std::locale::classic(), new InThousands);
    text->text = fmt::format(grouped, "{:.{}Lf}", slider->Value(), decimals);
    if (!unit.empty()) text->text += " " + unit;
}

}  // namespace brisklane
