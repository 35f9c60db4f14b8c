#pragma once

#include <vector>

namespace brisklane {

// A row of steps that are filled one after the other: the tiers of the season pass, the milestones of a quest.
struct StepProgress {
    int step = 0;       // the one that is being filled; past the last one when all are full
    int collected = 0;  // in that step
    int pending = 0;    // won, and still to be put in

    // Puts in what is pending, as far as there are steps. What overflows one fills the next.
    void Fill(const std::vector<int>& targets);
};

}  // namespace brisklane
