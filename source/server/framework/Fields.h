#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace server {

using namespace engine;

// Reads the members of a request's JSON object or the columns of a row. What is missing or of another kind is a
// JsonError; a caller who sent it hears 400.
class Fields {
public:
    Fields() = default;
    explicit Fields(Value::Map map) : map(std::move(map)) {}

    // What callers send is to have a length, in bytes, and a range. A text with a length is one that others see, or an
    // id: it has one line.
    std::string Text(std::string_view name, std::size_t longest = std::string::npos) const;
    std::int64_t Integer(std::string_view name, std::int64_t least = INT64_MIN, std::int64_t most = INT64_MAX) const;
    bool Flag(std::string_view name) const;  // in a row 0 or 1
    const Value::List& List(std::string_view name) const&;
    Value::List List(std::string_view name) && { return std::as_const(*this).List(name); }
    Fields Map(std::string_view name) const;

    // Null counts as absent.
    bool Has(std::string_view name) const;
    std::string TextOr(std::string_view name, std::string fallback, std::size_t longest = std::string::npos) const;

    const Value::Map& All() const { return map; }

private:
    const Value& Get(std::string_view name) const;
    Value::Map map;
};

// The whole number that a text begins with, from 0 to this; 0 for another text.
std::int64_t WholeUpTo(std::int64_t most, const std::string& text);

}  // namespace server
