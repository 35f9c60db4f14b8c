#pragma once

#include <vector>

#include "engine/draw/SpriteRenderer.h"

namespace brisklane {
using namespace engine;

// The image of a cell and its layers. Only exists if the board is rendered.
class SquareLook : public Component {
public:
    WeakRef<SpriteRenderer> cell;

    // Adds a layer on top of the others. With `onlyTop`, the layer below it is hidden.
    void AddLayer(Sprite sprite, int order, bool onlyTop);
    SceneObject* TopLayer() const;
    void RemoveTopLayer();
    // Lights the cell up for a moment, after `delay` seconds.
    void Highlight(float delay, bool created);
    // Lets an object fall off the board.
    static Routine Tumble(WeakRef<SceneObject> thing);

private:
    Routine Glow(float delay, bool created);

    std::vector<WeakRef<SceneObject>> layers;
    WeakRef<SpriteRenderer> light;
    RoutineHandle glow;
};
BOOST_DESCRIBE_STRUCT(SquareLook, (Component), (cell))

}  // namespace brisklane
