#pragma once

#include <string>

#include "month/Ledger.h"

namespace month {

// The economy as docs/economy.md shows it.
std::string DailyTable(const Ledger& ledger);
// Where the coins came from and went, for players side by side.
struct Column {
    std::string name;
    const Ledger* ledger;
};
std::string CoinsTable(const std::vector<Column>& players);

}  // namespace month
