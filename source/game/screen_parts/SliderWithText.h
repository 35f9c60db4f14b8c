#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Shows the value of a slider as text, such as "1,500 ms".
class SliderWithText : public Component {
public:
    void SetOnChangeFunc(std::function<void(float)> callback) { onChange = std::move(callback); }
    void OnSliderChange();
    void UpdateText();

    WeakRef<Slider> slider;
    WeakRef<Label> text;
    std::string unit;
    int decimals = 2;

    void Start() override { UpdateText(); }

private:
    std::function<void(float)> onChange;
};
BOOST_DESCRIBE_STRUCT(SliderWithText, (Component), (slider, text, unit, decimals, OnSliderChange))

}  // namespace brisklane
