#pragma once

#include <vector>

#include "board/blasts/BlastData.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

// Shakes an image when blasts pass it, like a damped spring that swings around its resting position. Runs in fixed time
// steps, because the long step of a slow frame would throw the image off the board.
class Wobble : public Component {
public:
    // Adds a push that arrives after `delay` seconds. The latest push also sets the spring's values, and when the
    // wobble ends.
    void Push(Vec2 force, float delay, const BlastData& blast);
    void End();

private:
    struct Impulse {
        Vec2 force;
        long step;
    };
    Routine Swing();

    std::vector<Impulse> impulses;
    BlastData spring;
    long ends = 0;
    RoutineHandle swinging;
};

}  // namespace brisklane
