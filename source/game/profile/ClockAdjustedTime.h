#pragma once

#include <chrono>
#include <optional>
#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// The start or end of something temporary, such as infinite lives, stored in the profile. If the player changes the
// device's clock, this time moves along with it. So players neither lose nor gain anything by changing the clock.
class ClockAdjustedTime {
public:
    explicit ClockAdjustedTime(std::string key) : key(std::move(key)) {}

    // Returns the stored time, but at most `ahead` from now. If a later time is stored, the device's clock was wrong
    // when it was written, and the device has been restarted since. The stored time is then replaced.
    std::optional<engine::UtcTime> Get(std::chrono::seconds ahead = {}) const;
    void Set(const std::optional<engine::UtcTime>& moment) const;

private:
    std::string key;
};

}  // namespace brisklane
