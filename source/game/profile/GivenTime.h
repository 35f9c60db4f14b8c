#pragma once

#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// Time for which something costs the player nothing. The profile keeps its start and its seconds.
//
// It runs by the device's clock, which may be wrong for a while. Time that seemed to be over then, or yet to come, is
// the player's again once the clock is right.
class GivenTime {
public:
    GivenTime(std::string startKey, std::string durationKey);

    // Whoever asks may have had the clock set since. What is over is forgotten.
    bool IsRunning();
    // Prolongs what is running, else starts now.
    void Add(int seconds);
    engine::Moment End() const;
    void Finish();

private:
    void FollowClock();

    std::string startKey, durationKey;
    std::string trueStartKey, trueDurationKey;  // by the clock of before
};

}  // namespace brisklane
