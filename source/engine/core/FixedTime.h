#pragma once

#include "engine/core/Routine.h"

namespace engine {

// The steps of 0.02 s in which the rules of a game run: what happens in them is the same however long the frames are,
// and whoever looks on. What is only seen moves with the frames, beside them.
class FixedTime {
public:
    // Every wait of this routine, and of those that it awaits, ends with a step: the next frame and its end are the
    // next step, seconds as many steps as they fill.
    static RoutineHandle Start(const WeakRefTarget* owner, Routine routine);

    // How many steps there have been.
    static long Now();
    // How many so many seconds fill, one at least.
    static long StepsIn(double seconds);

private:
    friend class Routines;  // which runs the steps
    static inline long steps = 0;
};

}  // namespace engine
