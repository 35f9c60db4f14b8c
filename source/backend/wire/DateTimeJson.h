// For the JSON of records that hold a DateTime.
#pragma once

#include "backend/wire/DateTime.h"
#include "engine/core/Records.h"

template <>
struct engine::JsonForm<brisklane::DateTime> {
    static Value Write(const brisklane::DateTime& moment);
    static brisklane::DateTime Read(const Value& value);
};
