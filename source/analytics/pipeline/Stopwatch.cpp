#include "analytics/pipeline/Stopwatch.h"

#include "engine/core/Clock.h"

namespace brisklane {

using engine::Clock;
using std::chrono::milliseconds;

milliseconds Stopwatch::Running() const { return started ? Clock::Uptime() - *started : milliseconds(0); }

void Stopwatch::Start() {
    std::lock_guard guard(lock);
    if (!started) started = Clock::Uptime();
}
void Stopwatch::Stop() {
    std::lock_guard guard(lock);
    before += Running();
    started.reset();
}
void Stopwatch::Restart() {
    std::lock_guard guard(lock);
    before = milliseconds(0);
    started = Clock::Uptime();
}
void Stopwatch::Reset() {
    std::lock_guard guard(lock);
    before = milliseconds(0);
    started.reset();
}
milliseconds Stopwatch::Elapsed() const {
    std::lock_guard guard(lock);
    return before + Running();
}

}  // namespace brisklane
