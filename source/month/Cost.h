#pragma once

#include "month/Game.h"

namespace month {

// What a player's profile costs the machine, in seconds of work and in bytes: the least of some tries.
struct Cost {
    double start = 0;   // until the home screen stands
    double minute = 0;  // a minute there, without drawing
    double save = 0;    // leaving the game and coming back
    double memory = 0;  // after the start
};

Cost Measure(const Game::Start& start);

}  // namespace month
