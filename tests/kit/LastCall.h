#pragma once

#include "sdk/Simulation.h"

namespace kit {

// Returns the latest call to a simulated phone service. Without one, returns an empty call, so that the test fails
// instead of crashing.
inline brisklane::Simulation::Call LastCall() {
    const auto& calls = brisklane::Simulation::Calls();
    return calls.empty() ? brisklane::Simulation::Call() : calls.back();
}

}  // namespace kit
