#pragma once

#include <string>

#include "engine/core/Value.h"

namespace brisklane {

// The state of the event pipeline, for developers. Main thread only.
struct PipelineState {
    // Empty if analytics hasn't started yet.
    static PipelineState Now();

    int ChunksStarted = 0;
    bool InFlush = false;
    std::string LastResponse;
    std::string LastFailure;  // why a chunk was last rejected or not stored; empty if there was no failure yet
    engine::Value::List PendingEvents;  // not accepted by the collector yet, oldest first
};

}  // namespace brisklane
