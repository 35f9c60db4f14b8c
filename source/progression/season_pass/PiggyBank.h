#pragma once

namespace brisklane {

// Behind the last tier tickets become coins: each full bar puts some into the bank, up to its cap.
struct PiggyBank {
    int balance = 0;    // coins
    int collected = 0;  // tickets in the bar
    int pending = 0;    // tickets won, and still to be put in

    struct Rules {
        int target = 0;          // tickets that fill the bar
        int conversionRate = 0;  // coins for each of them
        int cap = 0;             // coins
    };
    // Answers how often the bar became full. With a bar that nothing can fill the tickets stay pending; once the bank
    // is full, the rest of them is lost.
    int Fill(const Rules& rules);
};

}  // namespace brisklane
