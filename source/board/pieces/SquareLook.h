#pragma once

#include <vector>

#include "engine/draw/SpriteRenderer.h"

namespace brisklane {
using namespace engine;

// The picture of a cell and of what lies on it. Boards that nobody sees have none.
class SquareLook : public Component {
public:
    WeakRef<SpriteRenderer> cell;

    // Adds a layer on top of what is there; with `onlyTop`, the layers below it hide.
    void AddLayer(Sprite sprite, int order, bool onlyTop);
    SceneObject* TopLayer() const;
    // Takes the top layer away and shows the one below.
    void RemoveTopLayer();
    // Glows for a while, after `delay` seconds.
    void Highlight(float delay, bool created);
    // Throws something off the board.
    static Routine Tumble(WeakRef<SceneObject> thing);

private:
    Routine Glow(float delay, bool created);

    std::vector<WeakRef<SceneObject>> layers;
    WeakRef<SpriteRenderer> light;
    RoutineHandle glow;
};
BOOST_DESCRIBE_STRUCT(SquareLook, (Component), (cell))

}  // namespace brisklane
