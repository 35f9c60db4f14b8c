/*
 * Holds the count behind a progress bar: `shown` is the last value written, and `Advance` builds
 * on it, so steps that land one after another add up.
 */
#pragma once

#include "engine/draw/Label.h"
#include "engine/ui/Slider.h"

namespace brisklane {

class CollectBar : public engine::Component {
public:
    engine::WeakRef<engine::Slider> bar;
    engine::WeakRef<engine::Label> text;

    void Show(int value, int target);
    void Advance(int step) { Write(shown + step); }
    void GrowTo(int value);

private:
    void Write(int value);
    int shown = 0;
    int target = 0;
};
BOOST_DESCRIBE_STRUCT(CollectBar, (engine::Component), (bar, text))

}  // namespace brisklane
