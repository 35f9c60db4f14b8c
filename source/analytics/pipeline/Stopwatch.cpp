/*
 * Adds up finished runs and the current one. `started` has a value only while the watch is
 * running, so a repeated `Start` or `Stop` changes nothing.
 */
#include "analytics/pipeline/Stopwatch.h"

#include "engine/core/Clock.h"

namespace brisklane {

using engine::Clock;
using std::chrono::milliseconds;

namespace {

milliseconds Now() { return milliseconds(std::llround(Clock::RealTime() * 1000)); }

}  // namespace

// Call this with the lock held. It doesn't lock, because the mutex isn't recursive.
milliseconds Stopwatch::CurrentRun() const { return started ? Now() - *started : milliseconds(0); }

void Stopwatch::Start() {
    std::lock_guard guard(lock);
    if (!started) started = Now();
}
void Stopwatch::Stop() {
    std::lock_guard guard(lock);
    earlierRuns += CurrentRun();
    started.reset();
}
void Stopwatch::Restart() {
    std::lock_guard guard(lock);
    earlierRuns = milliseconds(0);
    started = Now();
}
milliseconds Stopwatch::Elapsed() const {
    std::lock_guard guard(lock);
    return earlierRuns + CurrentRun();
}

}  // namespace brisklane
