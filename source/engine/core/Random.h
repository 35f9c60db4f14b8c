#pragma once

#include <array>
#include <cstdint>
#include <iterator>

namespace engine {

// A random number generator that draws exactly once per call, so that a level with the same seed always plays the same.
class Random {
public:
    using State = std::array<std::uint32_t, 4>;

    explicit Random(std::uint32_t seed = 1) { Seed(seed); }
    void Seed(std::uint32_t seed);
    // Returns a number from `from` to `to - 1`, or `from` if `to` is not larger.
    int Range(int from, int to);
    // Both bounds can be drawn.
    float Range(float from, float to);
    float Value() { return Range(0.0f, 1.0f); }
    std::uint32_t Next();

    const State& GetState() const { return state; }
    void SetState(const State& kept) { state = kept; }

    static Random& Rules();
    // For effects, idle animations and sounds. It never affects how a level goes.
    static Random& Effects();

private:
    State state;
};

// The list must not be empty.
template <class List>
auto PickAny(Random& random, const List& list) {
    return list[random.Range(0, static_cast<int>(std::size(list)))];
}

}  // namespace engine
