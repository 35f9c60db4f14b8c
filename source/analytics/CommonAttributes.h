#pragma once

#include "engine/core/Value.h"

namespace brisklane {

// What the player owns and takes part in, by the names of the app platform.
engine::Value::Map PrepareCommonAttributesList();
// Lives and currencies only.
engine::Value::Map PrepareCommonAttributesMiniList();

void SetCrashKeys(const engine::Value::Map& values);

}  // namespace brisklane
