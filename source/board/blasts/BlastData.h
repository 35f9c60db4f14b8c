#pragma once

#include "board/BoardTypes.h"

namespace brisklane {

// How a kind of blast travels and shakes what it reaches. Lengths in units of the world, times in seconds.
struct BlastData {
    float mass = 1;
    float springK = 1;
    float dampingK = -1;  // below 0: no swinging on
    float speed = 1;      // 0 or less: everywhere at once
    float intensity = 1;
    float intensityDecay = 0;
    float dislodgePeriod = 0.5f;
    float blastDislodgeWait = 0.2f;
    int radiusRange = 1;
    float surroundingDelay = 0;
};

// nullptr for a kind without travel and shake.
const BlastData* GetBlastDataFromType(eBlastType type);
// Seconds until the blast gets so far, and until what it meets there breaks.
float TravelTime(eBlastType type, float distance);
float BreakTime(eBlastType type, float distance = 0);

}  // namespace brisklane
