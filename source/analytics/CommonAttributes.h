#pragma once

#include "engine/core/Value.h"

namespace brisklane {

// Returns what the player owns and which events are running. The names are those of the app platform.
engine::Value::Map PrepareCommonAttributesList();
// Like `PrepareCommonAttributesList`, but only contains lives and currencies.
engine::Value::Map PrepareCommonAttributesMiniList();

void SetCrashKeys(const engine::Value::Map& values);

}  // namespace brisklane
