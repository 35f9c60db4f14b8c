#pragma once

#include "engine/core/Clock.h"
#include "engine/data/TemporaryFolder.h"

namespace brisklane {

// An environment for trying out levels and documents, with manual time and a temporary data folder. The destructor
// clears the world and corrects the wall clock. Set another data folder afterwards.
class Sandbox {
public:
    Sandbox();
    ~Sandbox();
    Sandbox(const Sandbox&) = delete;

private:
    const engine::TemporaryFolder data;
    const engine::UtcTime startTime;
};

}  // namespace brisklane
