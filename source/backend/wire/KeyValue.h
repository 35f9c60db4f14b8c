#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace brisklane {

// A team's or a player's metadata entry; numbers travel as decimal text.
struct KeyValue {
    std::string key;
    std::string value;
    bool operator==(const KeyValue&) const = default;
};
BOOST_DESCRIBE_STRUCT(KeyValue, (), (key, value))

// The value of the first entry of that key; none when there is none.
const std::string* FindMetaData(const std::vector<KeyValue>& metadata, std::string_view key);

}  // namespace brisklane
