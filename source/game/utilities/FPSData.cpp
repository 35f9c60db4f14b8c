/*
 * Averages the frame rate over a ring buffer that starts out full of 60s, so real rates replace
 * them one frame at a time.
 */
#include "game/utilities/FPSData.h"

#include <algorithm>
#include <numeric>

#include "engine/core/Clock.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(FPSData);

constexpr int fullRate = 60;

void FPSData::Init() { Ensure("FPSData"); }

int FPSData::AvgFPS() const {
    if (rates.empty()) return fullRate;
    const float mean = std::accumulate(rates.begin(), rates.end(), 0.0f) / static_cast<float>(rates.size());
    // A mean above 60 is reported as 60, even on faster displays.
    return mean >= 1 && mean <= fullRate ? static_cast<int>(mean) : fullRate;
}

void FPSData::Start() {
    // A negative setting gives an empty buffer, which `AvgFPS` and `Update` check for.
    rates.assign(static_cast<std::size_t>(std::max(0, avgFpsSecondsToCalculate)) * fullRate, fullRate);
}

// At time scale 0, no game time passes, so there is no frame rate.
void FPSData::Update() {
    if (Clock::FrameTime() <= 0) return;
    currentFps = 1 / Clock::FrameTime();
    if (rates.empty()) return;
    rates[next] = currentFps;
    next = (next + 1) % rates.size();
}

}  // namespace brisklane
