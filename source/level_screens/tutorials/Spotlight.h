#pragma once

#include <vector>

#include "engine/draw/Drawable.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Shows things over the dark layer of a lesson, where they stand, until it is switched off.
class Spotlight {
public:
    Spotlight() = default;
    Spotlight(const Spotlight&) = delete;
    ~Spotlight() { SwitchOff(); }

    // Something of the world. Its parts keep their order among each other; what is lit already stays as it is.
    void LightInWorld(SceneObject& object);
    // Something on a canvas, with all that stands on it, at this place in the order of canvases.
    void LightOnCanvas(SceneObject& object, int order, bool touchable);
    void SwitchOff();

private:
    struct Lit {
        WeakRef<Component> part;
        SortingLayer layer;
        int order;
    };
    template <class Shown>
    void Raise(SceneObject& object);

    std::vector<Lit> lit;
    std::vector<WeakRef<Component>> canvases;
};

}  // namespace brisklane
