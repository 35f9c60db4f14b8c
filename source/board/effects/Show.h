#pragma once

#include <functional>

#include "engine/core/Routine.h"

namespace brisklane {

class LevelView;

// Animates something while the rules wait until it is over:
//
//     const Show show(level, [this](float time) { Pose(time); });
//     co_await Seconds(length);
//
// Calls `pose` in each frame with the seconds since the start, but only if the board is rendered. The rules must
// therefore move everything to its final position themselves.
class Show {
public:
    Show(LevelView& level, std::function<void(float)> pose);
    ~Show() { routine.Stop(); }
    Show(const Show&) = delete;

private:
    engine::RoutineHandle routine;
};

}  // namespace brisklane
