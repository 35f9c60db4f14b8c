#pragma once

#include <algorithm>
#include <ranges>

namespace brisklane {

// Finds a large obstacle, generator, special piece or hidden object by its number in level texts (`prefabIndx`), not by
// its index in the list. Returns `nullptr` if there is none.
template <std::ranges::range Prefabs>
auto FindPrefab(const Prefabs& prefabs, int prefabIndx) -> const std::ranges::range_value_t<Prefabs>* {
    const auto found = std::ranges::find(prefabs, prefabIndx, &std::ranges::range_value_t<Prefabs>::prefabIndx);
    return found == std::ranges::end(prefabs) ? nullptr : &*found;
}

}  // namespace brisklane
