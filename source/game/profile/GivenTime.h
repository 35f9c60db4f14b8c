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

    // Prolongs what runs, else starts now.
    void Add(int seconds);
    engine::Moment End() const;
    // Before it is looked at: the clock may have been set.
    void FollowClock();
    void Finish();

private:
    std::string startKey, durationKey;
    std::string trueStartKey, trueDurationKey;  // by the clock of before
};

}  // namespace brisklane
