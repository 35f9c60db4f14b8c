#pragma once

#include "engine/core/Routine.h"

namespace engine {

// The fixed steps of 0.02 s in which the rules of the game run. Their results don't depend on the frame rate, or on
// whether the board is shown. Animations run once per frame instead.
class FixedTime {
public:
    // Starts a routine in which every wait ends with a fixed step, also in the routines that it awaits. Waits for the
    // next frame or the end of the frame take one step. Waits for a number of seconds take as many steps as fill that
    // time.
    static RoutineHandle Start(const WeakRefTarget* owner, Routine routine);

    // Returns the number of steps so far.
    static long Now() { return steps; }
    // Returns the number of steps that fill this time, at least 1.
    static long StepsIn(double seconds);

private:
    friend class Routines;
    static inline long steps = 0;
};

}  // namespace engine
