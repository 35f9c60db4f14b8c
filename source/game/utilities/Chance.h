#pragma once

#include <utility>

#include "engine/core/Random.h"

// Draws from a given generator.
namespace brisklane {

// A roll in percent: 0 never happens, 100 always. Draws nothing for 0 or less.
inline bool IsProbable(engine::Random& random, float percent) { return percent > 0 && 100 * random.Value() <= percent; }

template <class List>
void Shuffle(engine::Random& random, List& list) {
    const int count = static_cast<int>(std::size(list));
    for (int i = 0; i < count; ++i) std::swap(list[i], list[random.Range(i, count)]);
}

}  // namespace brisklane
