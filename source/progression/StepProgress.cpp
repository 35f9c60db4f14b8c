/*
 * Turns pending points into full steps, one step after the other.
 */
#include "progression/StepProgress.h"

#include <algorithm>

namespace brisklane {

void StepProgress::Fill(const std::vector<int>& targets) {
    step = std::max(0, step);
    collected = std::max(0, collected);
    // With targets 5 and 10, 3 collected and 9 pending, 2 points fill the first step and the other
    // 7 go into the second.
    while (pending > 0 && step < std::ssize(targets)) {
        const int missing = std::max(0, targets[static_cast<std::size_t>(step)] - collected);
        if (pending < missing) {
            collected += pending;
            pending = 0;
        } else {
            pending -= missing;
            collected = 0;
            ++step;
        }
    }
}

}  // namespace brisklane
