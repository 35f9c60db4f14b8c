#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/PlayerReport.h"

namespace month {

struct Flow {
    int earned = 0;
    int spent = 0;

    void Add(int change) { (change > 0 ? earned : spent) += std::abs(change); }
};

struct Day {
    int tried = 0;
    int won = 0;
    Flow coins, supplies, boosters, lives;
    float paid = 0;               // dollars
    int outOfLives = 0;           // visits that ended because no life was left
    int longestLosingStreak = 0;  // in a row
    int areas = 0;                // finished
    std::map<std::string, int> occasions;
    brisklane::PlayerReport end;
};

// What a player earns and spends, by day and by occasion.
class Ledger {
public:
    // Attributes everything that has changed since the last report to this occasion.
    void Record(const std::string& occasion, const brisklane::PlayerReport& now);
    void EndDay();

    Day today;
    const std::vector<Day>& Days() const { return days; }
    const std::map<std::string, Flow>& CoinsByOccasion() const { return coinsByOccasion; }
    const brisklane::PlayerReport& Last() const { return last; }

private:
    brisklane::PlayerReport last;
    std::vector<Day> days;
    std::map<std::string, Flow> coinsByOccasion;
};

}  // namespace month
