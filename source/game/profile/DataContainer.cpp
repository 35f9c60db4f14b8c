#include "game/profile/DataContainer.h"

#include <algorithm>
#include <boost/algorithm/string/replace.hpp>
#include <fmt/format.h>
#include <utility>

namespace brisklane {

const DataItem* DataContainer::Find(std::string_view key) const {
    const auto item = std::ranges::find_if(DataItemList, [key](const DataItem& one) { return one.DataKey == key; });
    return item == DataItemList.end() ? nullptr : &*item;
}
DataItem* DataContainer::Find(std::string_view key) { return const_cast<DataItem*>(std::as_const(*this).Find(key)); }

std::optional<std::string> DataContainer::GetValue(std::string_view key) const {
    const DataItem* item = Find(key);
    return item ? item->DataValue : std::string();
}

std::string DataContainer::ToString() const { return fmt::format("DataItemList : {}", DataItemList.size()); }

std::string DataContainer::ToLines() const {
    std::string lines;
    for (const DataItem& item : DataItemList) {
        const std::string line = item.DataKey.value_or("") + "=" + item.DataValue.value_or("");
        lines += boost::replace_all_copy(line, "\n", "\\n") + "\n";
    }
    return lines;
}

}  // namespace brisklane
