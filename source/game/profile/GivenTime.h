#pragma once

#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// Time for which something costs the player nothing. The profile keeps its start and its seconds.
//
// Only an end that was lived through is an end: whoever sets the device's clock neither loses what is left nor gets
// anything again. The start moves along with the clock.
class GivenTime {
public:
    GivenTime(std::string startKey, std::string durationKey);

    // Asks the clock first whether it was set meanwhile, see above. What is over is forgotten.
    bool IsRunning();
    // Prolongs what is running, else starts now.
    void Add(int seconds);
    engine::Moment End() const;
    void Finish();

private:
    std::string startKey, durationKey;
};

}  // namespace brisklane
