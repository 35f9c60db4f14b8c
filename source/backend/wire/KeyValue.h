#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace brisklane {

// An entry in the metadata of a team or a player. Numbers are stored as decimal text.
struct KeyValue {
    std::string key;
    std::string value;
    bool operator==(const KeyValue&) const = default;
};
BOOST_DESCRIBE_STRUCT(KeyValue, (), (key, value))

// Returns the value of the first entry with this key, or `nullptr`.
const std::string* FindMetaData(const std::vector<KeyValue>& metadata, std::string_view key);

}  // namespace brisklane
