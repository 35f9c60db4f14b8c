#pragma once

#include <string_view>

#include "engine/core/Value.h"
#include "foundation/logging/Log.h"

namespace brisklane {

// What a link that opened the game tells of where the player comes from: the parameters of its query as they stand, or
// the whole link as "attribution". Empty for an empty link.
Value::Map ResolveAttributionData(std::string_view link, const Log& log);

}  // namespace brisklane
