/*
 * Shows progress towards a target as a slider and a text such as "3/10". `Show` has to come first,
 * because `Write` caps the value at the target, which starts at 0.
 */
#include "progression/CollectBar.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "game/texts/NumberText.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(CollectBar);

constexpr float growSeconds = 0.6f;

void CollectBar::Show(int value, int newTarget) {
    target = newTarget;
    bar->SetMax(static_cast<float>(std::max(1, target)));
    Write(value);
}

void CollectBar::GrowTo(int value) {
    // The end value is capped here too. Otherwise the tween would run past the target, and the bar
    // would stop abruptly instead of easing out.
    Tween::Value(*this, static_cast<float>(shown), static_cast<float>(std::min(value, target)), growSeconds,
                 [this](float now) { Write(static_cast<int>(now)); }, {.ease = Ease::OutQuad, .unscaled = true});
}

void CollectBar::Write(int value) {
    shown = std::min(value, target);
    bar->SetValue(static_cast<float>(shown));
    text->text = fmt::format("{}/{}", NumberText(shown), NumberText(target));
}

}  // namespace brisklane
