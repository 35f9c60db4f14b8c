#pragma once

#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace brisklane {

// One entry of the player's profile. Both texts may be missing in what comes from a server.
struct DataItem {
    std::optional<std::string> DataKey;
    std::optional<std::string> DataValue;
    bool operator==(const DataItem&) const = default;
};
BOOST_DESCRIBE_STRUCT(DataItem, (), (DataKey, DataValue))

// The whole profile, as it is kept, uploaded and downloaded. Of entries with the same key the first one counts.
struct DataContainer {
    std::vector<DataItem> DataItemList;

    const DataItem* Find(std::string_view key) const;
    DataItem* Find(std::string_view key);
    bool ContainsKey(std::string_view key) const { return Find(key) != nullptr; }
    // "" for a key that is not there; none for an entry without a value.
    std::optional<std::string> GetValue(std::string_view key) const;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(DataContainer, (), (DataItemList))

}  // namespace brisklane
