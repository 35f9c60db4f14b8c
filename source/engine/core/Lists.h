#pragma once

#include <algorithm>
#include <vector>

namespace engine {

template <class T>
bool Contains(const std::vector<T>& list, const T& item) {
    return std::ranges::find(list, item) != list.end();
}

// Returns false if the list already contains the item.
template <class T>
bool AddOnce(std::vector<T>& list, const T& item) {
    if (Contains(list, item)) return false;
    list.push_back(item);
    return true;
}

}  // namespace engine
