/*
 * Scrolls the enclosing ScrollView until this object is in view, at once or over several frames.
 * Both ways get their end position from Target.
 */
#include "game/screen_parts/MakeMeVisibleInScroll.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace brisklane {

DESCRIBE_COMPONENT(MakeMeVisibleInScroll);

// The scrolling speed per second, as a multiple of the remaining distance.
constexpr float speed = 5;
constexpr float closeEnough = 20;

float MakeMeVisibleInScroll::Target(const ScrollView& list) const {
    // The rectangles and positions below are measured from the current layout, so it has to be
    // updated first.
    Layout::UpdateAll();
    const SceneObject& content = *list.content;
    const float fromTop = content.LocalRect().Top() - content.ToLocal(Object().WorldPosition()).y;
    const float view = list.ViewSize().y;
    const float longest = std::max(0.0f, content.LocalRect().size.y - view);
    // With a view of 400 and content of 1000, the offset is limited to 600. An object 700 below
    // the top gets 500 for the middle, or 600 instead of 700 for onTop.
    return std::clamp(onTop ? fromTop : fromTop - view / 2, 0.0f, longest);
}

void MakeMeVisibleInScroll::SnapMeImmidate() {
    const auto& list = Object().NeedInParents<ScrollView>();
    list.content->SetAnchoredPosition({0, Target(list)});
}

void MakeMeVisibleInScroll::SnapMe() { StartRoutine(Scroll()); }

Routine MakeMeVisibleInScroll::Scroll() {
    const auto& list = Object().NeedInParents<ScrollView>();
    const float target = Target(list);
    // Each step covers only a part of the remaining distance, so the last bit would take very
    // long. Within closeEnough, the list jumps to the target.
    while (std::abs(list.content->Position().y - target) > closeEnough) {
        // A frame of 0.02 s covers a tenth of the distance. The limit of 1 keeps a frame longer
        // than 0.2 s from overshooting.
        const float part = std::min(1.0f, Clock::UnscaledFrameTime() * speed);
        list.content->SetAnchoredPosition({0, std::lerp(list.content->Position().y, target, part)});
        co_await NextFrame();
    }
    list.content->SetAnchoredPosition({0, target});
}

}  // namespace brisklane
