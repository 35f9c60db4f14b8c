#pragma once

#include <string_view>

#include "engine/core/Value.h"

namespace engine {

// Logs a warning if a settings file has keys that the game doesn't read. `known` is an object with all valid keys.
void WarnAboutUnknownKeys(std::string_view file, const Value& given, const Value& known);

}  // namespace engine
