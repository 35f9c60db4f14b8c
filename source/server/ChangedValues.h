#pragma once

#include <string>
#include <vector>

#include "engine/core/Value.h"

namespace server {

// Returns a line for each value that differs, such as "MaxLivesCost: 900 → 700". Shortens long values, and the list if
// there are many.
std::vector<std::string> ChangedValues(const engine::Value& before, const engine::Value& after);

}  // namespace server
