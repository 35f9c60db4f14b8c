#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"

namespace brisklane {

// Times in profiles and preferences: the number of 100 ns steps since 1601 (UTC), in decimal.
std::string ToFileTime(engine::UtcTime moment);
// No value for "". Throws FormatException if the text isn't a valid time.
std::optional<engine::UtcTime> FromFileTime(std::string_view text);

}  // namespace brisklane
