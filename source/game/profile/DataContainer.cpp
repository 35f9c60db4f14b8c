/*
 * Looks up entries of the profile with a linear search, so that the first of several equal keys
 * wins. An entry without a key never matches.
 */
#include "game/profile/DataContainer.h"

#include <algorithm>
#include <fmt/core.h>
#include <utility>

namespace brisklane {

const DataItem* DataContainer::Find(std::string_view key) const {
    const auto item = std::ranges::find_if(DataItemList, [key](const DataItem& one) { return one.DataKey == key; });
    return item == DataItemList.end() ? nullptr : &*item;
}
// The cast only removes the const that `as_const` has added.
DataItem* DataContainer::Find(std::string_view key) { return const_cast<DataItem*>(std::as_const(*this).Find(key)); }

std::optional<std::string> DataContainer::GetValue(std::string_view key) const {
    const DataItem* item = Find(key);
    return item ? item->DataValue : std::string();
}

std::string DataContainer::ToString() const { return fmt::format("DataItemList : {}", DataItemList.size()); }

}  // namespace brisklane
