#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace server {

using namespace engine;

constexpr std::size_t longestName = 100;  // of players and teams, in bytes

// Typed access to the members of a JSON object in a request, or to the columns of a database row. Throws `JsonError` if
// a member is missing or has another type. The client then gets status 400.
class Fields {
public:
    Fields() = default;
    explicit Fields(Value::Map map) : map(std::move(map)) {}

    // Always limit the length (in bytes) or the range of values that clients send. A text with a limited length must
    // not contain line breaks or other control characters.
    std::string Text(std::string_view name, std::size_t longest = std::string::npos) const;
    std::int64_t Integer(std::string_view name, std::int64_t least = INT64_MIN, std::int64_t most = INT64_MAX) const;
    bool Flag(std::string_view name) const;  // also accepts 0 and 1, as stored in the database
    const Value::List& List(std::string_view name) const&;
    Value::List List(std::string_view name) && { return std::as_const(*this).List(name); }
    Fields Map(std::string_view name) const;

    // False if the member is missing or null.
    bool Has(std::string_view name) const;
    std::string TextOr(std::string_view name, std::string fallback, std::size_t longest = std::string::npos) const;

    const Value::Map& All() const { return map; }

private:
    const Value& Get(std::string_view name) const;
    Value::Map map;
};

// Reads an integer from the start of a text and clamps it to the range from 0 to `most`. Returns 0 if there is none.
std::int64_t ParseClamped(std::int64_t most, const std::string& text);

}  // namespace server
