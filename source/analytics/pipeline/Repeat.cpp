#include "analytics/pipeline/Repeat.h"

namespace brisklane {

engine::Task<> RepeatEvery(double seconds, std::function<void()> action, std::stop_token stop) {
    try {
        for (;;) {
            const engine::Task<> pause = engine::Delay(seconds, stop);
            co_await pause;
            action();
        }
    } catch (const engine::TaskCanceledException&) {
    }
}

}  // namespace brisklane
