#pragma once

#include <algorithm>
#include <ranges>

namespace brisklane {

// Level texts name large obstacles, generators, special pieces and hidden objects by a number. It stands in their own
// rows: the order of a list says nothing. nullptr for a number that none has.
template <std::ranges::range Prefabs>
auto FindPrefab(const Prefabs& prefabs, int prefabIndx) -> const std::ranges::range_value_t<Prefabs>* {
    const auto found = std::ranges::find(prefabs, prefabIndx, &std::ranges::range_value_t<Prefabs>::prefabIndx);
    return found == std::ranges::end(prefabs) ? nullptr : &*found;
}

}  // namespace brisklane
