/*
 * Makes a stop source that cancels itself after a time.
 */
#pragma once

#include "engine/core/Task.h"

namespace brisklane {

inline engine::LinkedStopSource StopAfter(double seconds, std::stop_token parent) {
    engine::LinkedStopSource source(std::move(parent));
    // Waits on the source's own token, so an earlier stop ends the delay too.
    engine::Delay(seconds, source.Token()).WhenDone([source]() mutable { source.Cancel(); });
    return source;
}

}  // namespace brisklane
