#pragma once

#include <vector>

namespace brisklane {

// Progress through steps that are filled one after the other, such as the tiers of the season pass or the milestones of
// a quest.
struct StepProgress {
    int step = 0;       // the step that is being filled; after the last one when all are full
    int collected = 0;  // in the current step
    int pending = 0;    // won, but not added yet

    // Adds the pending amount. When a step is full, the rest goes into the next one. After the last step, it stays
    // pending.
    void Fill(const std::vector<int>& targets);
};

}  // namespace brisklane
