/*
 * Alternates a cancellable delay with the action; cancellation ends the loop quietly, while other
 * exceptions reach the task.
 */
#include "analytics/pipeline/Repeat.h"

namespace brisklane {

engine::Task<> RepeatEvery(double seconds, std::function<void()> action, std::stop_token stop) {
    try {
        for (;;) {
            AWAIT(engine::Delay(seconds, stop));
            action();
        }
    } catch (const engine::TaskCanceledException&) {
    }
}

}  // namespace brisklane
