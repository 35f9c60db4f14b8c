#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace brisklane {

struct LeagueConfig;

// A random number generator that uses Knuth's subtractive method. It must always return the same numbers for the same
// seed on every device, because the levels of a league depend on them.
class SeededRandom {
public:
    explicit SeededRandom(std::int32_t seed);
    // Returns a number from 0 to `count` - 1.
    int Next(int count);

private:
    std::array<std::int32_t, 56> table{};  // the first entry is never read
    std::size_t next = 0;
    std::size_t other = 21;
};

// Returns the levels of a league's 2000 stages. The configured patterns give each stage a difficulty, and the seed
// selects a level of that difficulty. No level is repeated until all levels of its difficulty have been used. If the
// configuration is incomplete, logs an error and returns an empty list.
std::vector<int> GetLevelData(const LeagueConfig& config, std::int32_t seed);

}  // namespace brisklane
