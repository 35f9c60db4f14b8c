#pragma once

#include <algorithm>
#include <ranges>

namespace brisklane {

// Finds a large obstacle, generator, special piece or hidden object by the number that level texts have for it; nullptr
// for a number that none has. Each says its number itself: the order of a list means nothing.
template <std::ranges::range Prefabs>
auto FindPrefab(const Prefabs& prefabs, int prefabIndx) -> const std::ranges::range_value_t<Prefabs>* {
    const auto found = std::ranges::find(prefabs, prefabIndx, &std::ranges::range_value_t<Prefabs>::prefabIndx);
    return found == std::ranges::end(prefabs) ? nullptr : &*found;
}

}  // namespace brisklane
