#pragma once

#include "month/Game.h"

namespace month {

// The cost of a player's profile, in seconds of CPU time and in bytes. Each value is the lowest of several
// measurements.
struct Cost {
    double start = 0;   // until the home screen appears
    double minute = 0;  // per minute at the hub, without drawing
    double save = 0;    // leaving the game and coming back
    double memory = 0;  // after the start
};

Cost Measure(const Game::Start& start);

}  // namespace month
