/*
 * Generates repeatable numbers: Seed fills the state, Next advances it, and both Range methods
 * scale one result of Next. Rules and Effects have separate states, so draws from one don't shift
 * the other.
 */
#include "engine/core/Random.h"

#include <bit>

namespace engine {

// The mixing is reversible, so the four words differ and the state can't be all zeros, from which
// Next would return only 0.
void Random::Seed(std::uint32_t seed) {
    // Spreads a small seed over the whole state.
    for (std::uint32_t& word : state) {
        seed += 0x9E3779B9u;
        std::uint32_t mixed = seed;
        mixed = (mixed ^ (mixed >> 16)) * 0x85EBCA6Bu;
        mixed = (mixed ^ (mixed >> 13)) * 0xC2B2AE35u;
        word = mixed ^ (mixed >> 16);
    }
}

std::uint32_t Random::Next() {  // xoshiro128**
    const std::uint32_t result = std::rotl(state[1] * 5, 7) * 9;
    const std::uint32_t shifted = state[1] << 9;
    state[2] ^= state[0];
    state[3] ^= state[1];
    state[1] ^= state[2];
    state[0] ^= state[3];
    state[2] ^= shifted;
    state[3] = std::rotl(state[3], 11);
    return result;
}

int Random::Range(int from, int to) {
    // Drawn before the check, so that an empty range advances the state too.
    const std::uint32_t next = Next();
    if (to <= from) return from;
    const std::uint64_t width = static_cast<std::int64_t>(to) - from;
    // Scales without a division: for Range(0, 6), a draw of 0x80000000 times 6, shifted right by
    // 32 bits, gives 3.
    return static_cast<int>(from + static_cast<std::int64_t>(next * width >> 32));
}

float Random::Range(float from, float to) {
    const double unit = Next() / 4294967295.0;
    return static_cast<float>(from + (static_cast<double>(to) - from) * unit);
}

Random& Random::Rules() {
    static Random random(1);
    return random;
}

Random& Random::Effects() {
    static Random random(2);
    return random;
}

}  // namespace engine
