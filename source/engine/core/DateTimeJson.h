// Include this file to read or write the JSON of structs with a DateTime.
#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Records.h"

namespace engine {

template <>
struct JsonForm<DateTime> {
    static Value Write(const DateTime& moment);
    static DateTime Read(const Value& value);
};

}  // namespace engine
