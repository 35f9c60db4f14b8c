#pragma once

#include <string_view>

#include "engine/core/Value.h"
#include "foundation/logging/Log.h"

namespace brisklane {

// Extracts attribution data from a link that opened the game. Returns the parameters of its query without decoding
// them. If there are none, returns the whole link as "attribution". Returns an empty map for an empty link.
Value::Map ResolveAttributionData(std::string_view link, const Log& log);

}  // namespace brisklane
