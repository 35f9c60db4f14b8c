#pragma once

#include <string>
#include <string_view>

#include "engine/core/Exception.h"
#include "engine/core/Value.h"

namespace engine {

// A text that is no JSON, or one that does not fit the record which it should fill.
struct JsonError : Exception {
    using Exception::Exception;
};

// Throws JsonError when the text is not exactly one JSON value. Of a repeated key the last value stays.
Value ParseJson(std::string_view text);

enum class JsonLayout { Compact, Indented };

// Texts keep their UTF-8 bytes; numbers that JSON cannot hold (not-a-number, infinities) are written as null.
std::string WriteJson(const Value& value, JsonLayout layout = JsonLayout::Compact);
std::string WriteJson(const Value::Map& map, JsonLayout layout = JsonLayout::Compact);

}  // namespace engine
