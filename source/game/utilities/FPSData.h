/*
 * Measures the frame rate in each frame, and smooths out single slow frames with an average.
 */
#pragma once

#include <vector>

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

class FPSData : public SceneSingleton<FPSData> {
public:
    static void Init();

    // Only read in `Start`, where 10 gives 600 entries.
    int avgFpsSecondsToCalculate = 10;  // of 60 frames each

    float CurrentFPS() const { return currentFps; }
    // From 1 to 60.
    int AvgFPS() const;

    void Start() override;
    void Update() override;

private:
    std::vector<float> rates;
    // The oldest entry, which is overwritten next.
    std::size_t next = 0;
    float currentFps = 0;
};
BOOST_DESCRIBE_STRUCT(FPSData, (Component), (avgFpsSecondsToCalculate))

}  // namespace brisklane
