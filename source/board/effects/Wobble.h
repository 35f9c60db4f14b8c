#pragma once

#include <vector>

#include "board/blasts/BlastData.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

// Shakes a picture when blasts pass: a damped spring that swings around its rest. In fixed steps: the long one of a
// slow frame would throw the picture off the board.
class Wobble : public Component {
public:
    // The blast arrives so many seconds from now. A later one adds its push and sets the time and the spring anew.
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
