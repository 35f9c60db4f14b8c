#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/PlayerReport.h"

namespace month {

// What came in and went out of one thing that the player owns.
struct Flow {
    int earned = 0;
    int spent = 0;

    void Add(int change) { (change > 0 ? earned : spent) += std::abs(change); }
};

struct Day {
    int tried = 0;
    int won = 0;
    Flow coins, supplies, boosters, lives;
    float paid = 0;      // dollars
    int outOfLives = 0;  // visits that ended for want of lives
    int mostLosses = 0;  // one after the other
    int areas = 0;       // finished
    std::map<std::string, int> occasions;
    brisklane::PlayerReport end;
};

// What a player earns and spends, by day and by occasion.
class Ledger {
public:
    // Whatever has changed since the last report belongs to this occasion.
    void Note(const std::string& occasion, const brisklane::PlayerReport& now);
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
