#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace brisklane {

struct LeagueConfig;

// Gives every device the same numbers for the same seed, for ever: leagues are built on it. Knuth's subtractive method.
class SeededRandom {
public:
    explicit SeededRandom(std::int32_t seed);
    // From 0 up to but without `count`.
    int Next(int count);

private:
    std::array<std::int32_t, 56> table{};  // the first is never read
    std::size_t next = 0;
    std::size_t other = 21;
};

// The levels of a league's 2000 stages: the patterns of the configuration say how hard each one is, the seed draws it
// from the levels of that difficulty, which all come once before one comes again. Empty, with an error in the log, when
// the configuration has holes.
std::vector<int> GetLevelData(const LeagueConfig& config, std::int32_t seed);

}  // namespace brisklane
