#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace brisklane {

// An entry of the player's profile. If it comes from a server, the key or the value may be missing.
struct DataItem {
    std::optional<std::string> DataKey;
    std::optional<std::string> DataValue;
    bool operator==(const DataItem&) const = default;
};
BOOST_DESCRIBE_STRUCT(DataItem, (), (DataKey, DataValue))

// The whole profile, as it is saved, uploaded and downloaded. If several entries have the same key, the first one
// counts.
struct DataContainer {
    std::vector<DataItem> DataItemList;

    const DataItem* Find(std::string_view key) const;
    DataItem* Find(std::string_view key);
    bool ContainsKey(std::string_view key) const { return Find(key) != nullptr; }
    // "" if the key doesn't exist. No value if the entry has none.
    std::optional<std::string> GetValue(std::string_view key) const;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(DataContainer, (), (DataItemList))

}  // namespace brisklane
