#pragma once

namespace brisklane {

// Turns tickets into coins after the last tier. Each full bar adds coins to the bank, up to its cap.
struct PiggyBank {
    int balance = 0;    // coins
    int collected = 0;  // tickets in the bar
    int pending = 0;    // tickets won, but not added yet

    struct Rules {
        int target = 0;          // tickets that fill the bar
        int conversionRate = 0;  // coins per ticket
        int cap = 0;             // coins
    };
    // Returns how often the bar became full. If the target is 0, the tickets stay pending. When the bank is full, the
    // remaining tickets are lost.
    int Fill(const Rules& rules);
};

}  // namespace brisklane
