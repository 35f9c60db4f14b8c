#pragma once

#include "board/BoardTypes.h"

namespace brisklane {

// How a blast travels, and how it shakes the pieces that it passes. Lengths are in world units, except for
// `radiusRange`, which is in cells. Times are in seconds.
struct BlastData {
    float mass = 1;
    float springK = 1;
    float dampingK = -1;  // critically damped if negative: the piece doesn't overshoot
    float speed = 1;      // 0 or less: the blast is everywhere at once
    float intensity = 1;
    float intensityDecay = 0;
    float dislodgePeriod = 0.5f;
    float blastDislodgeWait = 0.2f;
    int radiusRange = 1;
    float surroundingDelay = 0;
};

// `nullptr` if there is no data for this type. Its blasts then arrive at once, and shake nothing.
const BlastData* GetBlastDataFromType(eBlastType type);
// Seconds until the blast has travelled a distance (`TravelTime`), and until pieces break there (`BreakTime`).
float TravelTime(eBlastType type, float distance);
float BreakTime(eBlastType type, float distance = 0);

}  // namespace brisklane
