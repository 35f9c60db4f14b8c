/*
 * Converts pending tickets into full bars and coins, and keeps the rest in the bar unless the bank
 * reaches its cap.
 */
#include "progression/season_pass/PiggyBank.h"

#include <algorithm>
#include <cstdint>

namespace brisklane {

int PiggyBank::Fill(const Rules& rules) {
    if (pending <= 0 || rules.target <= 0) return 0;
    balance = std::max(0, balance);
    // 64 bits keep the sum and the products below from overflowing an int.
    const std::int64_t tickets = std::int64_t{std::max(0, collected)} + pending;
    const std::int64_t coinsPerBar = std::int64_t{rules.target} * std::max(0, rules.conversionRate);
    std::int64_t bars = tickets / rules.target;
    const int cap = std::max(0, rules.cap);
    const std::int64_t missing = std::int64_t{cap} - balance;
    const bool becomesFull = bars > 0 && bars * coinsPerBar >= missing;
    if (becomesFull) {
        // Rounds up to the bars needed: 50 missing coins at 20 per bar take 3. A bank that was
        // already full counts 1.
        bars = missing <= 0 ? 1 : (missing + coinsPerBar - 1) / coinsPerBar;
        balance = cap;
        collected = 0;
    } else {
        balance += static_cast<int>(bars * coinsPerBar);
        // With a target of 10, 23 tickets give 2 bars and leave 3.
        collected = static_cast<int>(tickets % rules.target);
    }
    pending = 0;
    return static_cast<int>(bars);
}

}  // namespace brisklane
