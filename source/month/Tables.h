#pragma once

#include <string>

#include "month/Ledger.h"

namespace month {

// Returns a table with one row per day, for docs/economy.md.
std::string DailyTable(const Ledger& ledger);
struct Column {
    std::string name;
    const Ledger* ledger;
};
std::string CoinsTable(const std::vector<Column>& players);

}  // namespace month
