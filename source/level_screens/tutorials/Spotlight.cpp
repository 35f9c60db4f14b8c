/*
 * Lifts objects above the dark layer and later puts them back. World objects get another sorting
 * layer and a higher order, and their old values are kept in `highlighted`; canvas objects get a
 * canvas of their own, kept in `canvases`. SwitchOff undoes both from these lists.
 */
#include "level_screens/tutorials/Spotlight.h"

#include <algorithm>

#include "board/pieces/DrawOrder.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/AnimatedGraphic.h"

namespace brisklane {

void Spotlight::HighlightInWorld(SceneObject& object) {
    Raise<Drawable>(object);
    Raise<AnimatedGraphic>(object);
}

template <class Shown>
void Spotlight::Raise(SceneObject& object) {
    std::vector<Shown*> parts;
    object.CollectInChildren(parts, true);
    for (Shown* part : parts) {
        if (part->Object().name == "Outline") continue;  // don't highlight the board's edge
        // Saving a part twice would record its raised values as the old ones, and SwitchOff would
        // then leave it raised.
        if (std::ranges::find(highlighted, part, [](const HighlightedPart& one) { return one.part.Get(); }) !=
            highlighted.end())
            continue;
        highlighted.push_back({part, part->layer, part->order});
        part->layer = "UI";
        part->order += orderTutorial;
    }
}

void Spotlight::HighlightOnCanvas(SceneObject& object, int order, bool touchable) {
    // An object that already has a canvas is left alone, so SwitchOff destroys only canvases that
    // were added here.
    if (object.Get<Canvas>()) return;
    // The object stays where it is on its canvas: only the order changes.
    auto& canvas = object.Add<Canvas>();
    canvas.order = order;
    canvas.catchesTouches = touchable;
    canvases.emplace_back(&canvas);
}

void Spotlight::SwitchOff() {
    const auto restore = [](auto* part, const HighlightedPart& before) {
        if (!part) return;
        part->layer = before.layer;
        part->order = before.order;
    };
    // The lists are emptied first, so another call, such as the destructor's, finds nothing to
    // restore. Each part is tried as both types; a failed cast gives null, which `restore` skips.
    for (const HighlightedPart& one : std::exchange(highlighted, {})) {
        restore(dynamic_cast<Drawable*>(one.part.Get()), one);
        restore(dynamic_cast<AnimatedGraphic*>(one.part.Get()), one);
    }
    for (const WeakRef<Component>& canvas : std::exchange(canvases, {}))
        if (canvas) canvas->Destroy();
}

}  // namespace brisklane
