#pragma once

#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// A period in which the player gets something for free. The profile stores its start as a ClockAdjustedTime, and its
// duration in seconds.
class FreePeriod {
public:
    FreePeriod(std::string startKey, std::string durationKey);

    // Returns true while the period is running. Clears it when it's over.
    bool Update();
    // Extends the period if it's running. Otherwise starts it now.
    void Add(int seconds);
    engine::UtcTime End() const;
    void Finish();

private:
    std::string startKey, durationKey;
};

}  // namespace brisklane
