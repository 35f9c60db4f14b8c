#pragma once

#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// Time for which something costs the player nothing. The profile keeps its start, a LastingMoment, and its seconds.
class FreePeriod {
public:
    FreePeriod(std::string startKey, std::string durationKey);

    // Clears a period that is over. Returns true while it lasts.
    bool Update();
    // Prolongs what is running, else starts now.
    void Add(int seconds);
    engine::Moment End() const;
    void Finish();

private:
    std::string startKey, durationKey;
};

}  // namespace brisklane
