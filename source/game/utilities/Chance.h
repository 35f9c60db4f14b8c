#pragma once

#include <utility>

#include "engine/core/Random.h"

namespace brisklane {

// True with a chance of `percent`: never at 0, always at 100. Doesn't draw a number if `percent` is 0 or less.
inline bool IsProbable(engine::Random& random, float percent) { return percent > 0 && 100 * random.Value() <= percent; }

template <class List>
void Shuffle(engine::Random& random, List& list) {
    const int count = static_cast<int>(std::size(list));
    for (int i = 0; i < count; ++i) std::swap(list[i], list[random.Range(i, count)]);
}

}  // namespace brisklane
