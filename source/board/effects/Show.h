#pragma once

#include <functional>

#include "engine/core/Routine.h"

namespace brisklane {

class LevelView;

// Moves pictures while the rules wait for as long as it takes:
//
//     const Show show(level, [this](float time) { Pose(time); });
//     co_await Seconds(length);
//
// `pose` hears in each frame how many seconds have passed. Nothing while nobody can see the board: the rules themselves
// put everything in its last place.
class Show {
public:
    Show(LevelView& level, std::function<void(float)> pose);
    ~Show() { routine.Stop(); }
    Show(const Show&) = delete;

private:
    engine::RoutineHandle routine;
};

}  // namespace brisklane
