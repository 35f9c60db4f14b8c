#pragma once

#include <chrono>
#include <optional>
#include <string>

#include "engine/core/Clock.h"

namespace brisklane {

// The profile's moment for something that the player has for a while, such as infinite lives: when it began, or when it
// ends. It moves along with the device's clock, if somebody sets that. Only an end that was lived through is an end:
// whoever sets the clock neither loses what is left nor gets anything again.
class LastingMoment {
public:
    explicit LastingMoment(std::string key) : key(std::move(key)) {}

    // Lies at most so far ahead of now. What lies further was written by a clock that was ahead until the device was
    // switched off, and begins now.
    std::optional<engine::Moment> Get(std::chrono::seconds ahead = {}) const;
    void Set(const std::optional<engine::Moment>& moment) const;

private:
    std::string key;
};

}  // namespace brisklane
