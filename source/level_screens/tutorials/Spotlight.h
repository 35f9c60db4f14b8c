#pragma once

#include <vector>

#include "engine/draw/Drawable.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Highlights objects in their places, by drawing them over a tutorial's dark layer. Ends when it is switched off or
// destroyed.
class Spotlight {
public:
    Spotlight() = default;
    Spotlight(const Spotlight&) = delete;
    ~Spotlight() { SwitchOff(); }

    // Highlights an object in the world. Its parts keep their order, and parts that are already highlighted don't
    // change.
    void HighlightInWorld(SceneObject& object);
    // Highlights an object on a canvas, and everything below it. `order` is its place in the order of canvases.
    void HighlightOnCanvas(SceneObject& object, int order, bool touchable);
    void SwitchOff();

private:
    struct HighlightedPart {
        WeakRef<Component> part;
        SortingLayer layer;
        int order;
    };
    template <class Shown>
    void Raise(SceneObject& object);

    std::vector<HighlightedPart> highlighted;
    std::vector<WeakRef<Component>> canvases;
};

}  // namespace brisklane
