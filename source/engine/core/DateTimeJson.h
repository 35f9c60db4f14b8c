// Include this file to read or write the JSON of structs with a DateTime.
#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Records.h"

namespace engine {

template <>
struct JsonConverter<DateTime> {
    static Value Write(const DateTime& time);
    static DateTime Read(const Value& value);
};

}  // namespace engine
