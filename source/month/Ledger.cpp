/*
 * Splits a player's changes into days and occasions by comparing each report with the one before,
 * so reports must come in order of time.
 */
#include "month/Ledger.h"

#include <utility>

namespace month {

void Ledger::Record(const std::string& occasion, const brisklane::PlayerReport& now) {
    ++today.occasions[occasion];
    if (last.time.empty()) last = now;  // don't count what a new player starts with
    const int coins = now.coins - last.coins;
    today.coins.Add(coins);
    if (coins != 0) coinsByOccasion[occasion].Add(coins);
    today.supplies.Add(now.supplies - last.supplies);
    today.lives.Add(now.lives - last.lives);
    for (const auto& [booster, count] : now.boosters) {
        // A booster that the last report lacks counts as 0 before.
        const auto before = last.boosters.find(booster);
        today.boosters.Add(count - (before == last.boosters.end() ? 0 : before->second));
    }
    today.paid += now.paid - last.paid;
    last = now;
}

void Ledger::EndDay() {
    today.end = last;
    // exchange also empties today for the next day.
    days.push_back(std::exchange(today, {}));
}

}  // namespace month
