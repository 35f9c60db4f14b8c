#pragma once

#include <array>
#include <cstdint>
#include <iterator>

namespace engine {

// One draw a call, so that a seeded level replays exactly. The state can be kept and put back.
class Random {
public:
    using State = std::array<std::uint32_t, 4>;

    explicit Random(std::uint32_t seed = 1) { Seed(seed); }
    void Seed(std::uint32_t seed);
    // From `from` up to but without `to`; equal bounds give that bound.
    int Range(int from, int to);
    // Both ends can be drawn.
    float Range(float from, float to);
    float Value() { return Range(0.0f, 1.0f); }
    std::uint32_t Next();

    const State& GetState() const { return state; }
    void SetState(const State& kept) { state = kept; }

    // Decides everything that the rules draw.
    static Random& Rules();
    // For effects, idle poses and sounds: never touches the rules' order.
    static Random& Effects();

private:
    State state;
};

// One of the list, which has one at least.
template <class List>
auto PickAny(Random& random, const List& list) {
    return list[random.Range(0, static_cast<int>(std::size(list)))];
}

}  // namespace engine
