#pragma once

#include <string>

namespace month {

// Somebody's past is full of mishaps: wrong clocks, bad lines, kills, other accounts, weeks of sleep. Then come three
// calm weeks. Answers what came too rarely then of all that comes to everybody, or nothing.
std::string FindWhatIsMissing(int seed, bool tells);

}  // namespace month
