/*
 * Turns a seed into the list of level numbers for a league's stages. For each block of stages, the
 * generator picks a pattern, and each cell of the pattern names the pool that supplies the next
 * level. Patterns and levels are drawn from the same generator, so the order of the draws is part
 * of the result: one draw more or less would shift those that follow.
 */
#include "social/league/LeagueLevels.h"

#include <algorithm>
#include <array>
#include <limits>
#include <numeric>

#include "engine/core/Log.h"
#include "game/config/DocumentErrors.h"
#include "social/league/LeagueConfig.h"

namespace brisklane {
namespace {

constexpr std::int32_t modulus = std::numeric_limits<std::int32_t>::max();
constexpr int patterns = 4;
constexpr std::size_t patternLength = 100;
constexpr int blocks = 20;

// The position in this array is the difficulty number that the patterns use, so the order matters.
std::array<LeagueLevelPoolConfig, 5> BandsOf(const LeagueConfig& config) {
    return {config.VeryEasyLevels, config.EasyLevels, config.MediumLevels, config.HardLevels, config.VeryHardLevels};
}

const DocumentCheck check("LEAGUE_CONFIG", [] {
    const auto& rows = leagueConfig->FirstSet;
    if (rows.size() < patterns) return engine::LogWarning("FirstSet has {} rows, not {}", rows.size(), patterns);
    const auto isShort = [](const auto& row) { return row.size() < patternLength; };
    if (const auto row = std::ranges::find_if(rows, isShort); row != rows.end())
        return engine::LogWarning("row {} of FirstSet has {} levels, not {}", row - rows.begin() + 1, row->size(),
                                  patternLength);
    // Check this first, because drawing from a range of billions of levels would exhaust the memory.
    const auto incomplete = std::ranges::count_if(
        BandsOf(*leagueConfig), [](const auto& band) { return !CheckLevels(band.start, band.end, false); });
    // GetLevelData writes 0 for a cell whose difficulty has no pool, so a zero in the list reveals
    // a wrong pattern.
    if (incomplete == 0 && std::ranges::count(GetLevelData(*leagueConfig, 1), 0) > 0)
        engine::LogWarning("a pattern has an unknown difficulty");
});

// Subtracts unsigned numbers, because large seeds exceed the range of the signed type.
std::int32_t Difference(std::int32_t from, std::int32_t what) {
    const auto difference =
        static_cast<std::int32_t>(static_cast<std::uint32_t>(from) - static_cast<std::uint32_t>(what));
    // A negative difference wraps around: 3 minus 5 gives 2147483645.
    return difference < 0 ? difference + modulus : difference;
}

// The levels of one difficulty that haven't been drawn yet.
class Pool {
public:
    explicit Pool(LeagueLevelPoolConfig range) : range(range) { Fill(); }
    int Draw(SeededRandom& random) {
        const auto drawn = left.begin() + random.Next(static_cast<int>(left.size()));
        const int level = *drawn;
        // Erasing keeps the remaining levels in ascending order. Swapping with the last one would
        // be faster but would change the levels that a seed gives.
        left.erase(drawn);
        // Refill at once, so that the next draw has at least one level to choose from.
        if (left.empty()) Fill();
        return level;
    }

private:
    void Fill() {
        // Both ends count: 5 to 7 makes three levels. The end must not be below the start, which
        // GetLevelData checks before it creates the pools.
        left.resize(static_cast<std::size_t>(range.end - range.start + 1));
        std::iota(left.begin(), left.end(), range.start);
    }
    LeagueLevelPoolConfig range;
    std::vector<int> left;
};

}  // namespace

SeededRandom::SeededRandom(std::int32_t seed) {
    // The lowest number has no positive counterpart in this type, so abs can't be used for it.
    // Seeds 5 and -5 give the same numbers.
    const std::int32_t size = seed == std::numeric_limits<std::int32_t>::min() ? modulus : std::abs(seed);
    std::int32_t last = 161803398 - size;
    std::int32_t value = 1;
    table[55] = last;
    for (std::size_t i = 1; i < 55; ++i) {
        // Since 21 and 55 have no common factor, this visits each place from 1 to 54 once: 21, 42,
        // 8 and so on. Place 55 is already filled.
        const std::size_t place = 21 * i % 55;
        table[place] = value;
        value = Difference(last, value);
        last = table[place];
    }
    for (int round = 0; round < 4; ++round)
        for (std::size_t i = 1; i < 56; ++i) table[i] = Difference(table[i], table[1 + (i + 30) % 55]);
}

int SeededRandom::Next(int count) {
    next = next % 55 + 1;
    other = other % 55 + 1;
    // The limit keeps the fraction below 1. Otherwise, a draw equal to the modulus would return
    // `count` itself, an index past the end.
    const std::int32_t drawn = std::min(Difference(table[next], table[other]), modulus - 1);
    table[next] = drawn;
    return static_cast<int>(drawn * (1.0 / modulus) * count);
}

std::vector<int> GetLevelData(const LeagueConfig& config, std::int32_t seed) {
    const auto bands = BandsOf(config);
    if (config.FirstSet.size() < patterns ||
        std::ranges::any_of(config.FirstSet, [](const auto& row) { return row.size() < patternLength; }) ||
        std::ranges::any_of(bands, [](const auto& band) { return band.end < band.start; })) {
        engine::LogError("LEAGUE_CONFIG has a difficulty without levels, or patterns that are too short");
        return {};
    }
    std::vector<Pool> pools(std::begin(bands), std::end(bands));
    SeededRandom random(seed);
    std::vector<int> levels;
    for (int block = 0; block < blocks; ++block) {
        const std::vector<int>& pattern = config.FirstSet[static_cast<std::size_t>(random.Next(patterns))];
        for (std::size_t cell = 0; cell < patternLength; ++cell) {
            const auto band = static_cast<std::size_t>(pattern[cell]);
            // A negative difficulty becomes a very large number in the cast, so it also fails this
            // test and gives 0, without a draw.
            levels.push_back(band < pools.size() ? pools[band].Draw(random) : 0);
        }
    }
    return levels;
}

}  // namespace brisklane
