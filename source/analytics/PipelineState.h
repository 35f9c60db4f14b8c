#pragma once

#include <string>

#include "engine/core/Value.h"

namespace brisklane {

// How the events are kept and sent, for developers. Main thread.
struct PipelineState {
    // Before analytics has begun all is empty.
    static PipelineState Now();

    int ChunksBegun = 0;
    bool InFlush = false;
    std::string LastAnswer;          // how the last request ended
    std::string LastFailure;         // why a chunk was not accepted or could not be stored; empty while all went well
    engine::Value::List KeptEvents;  // those that the collector has not accepted yet, oldest first
};

}  // namespace brisklane
