#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"

namespace brisklane {

// Moments in profiles and preferences: steps of 100 ns since 1601 in universal time, in decimal.
std::string ToFileTime(engine::Moment moment);
// None for ""; throws FormatException for what is no moment.
std::optional<engine::Moment> FromFileTime(std::string_view text);

}  // namespace brisklane
