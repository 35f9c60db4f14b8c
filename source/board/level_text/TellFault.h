#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace brisklane {

// Called with each error in a level text. `key` is the beginning of the line that contains the error. To play a level,
// pass `IgnoreFault`: its errors were already reported when the text was read (see `LevelConfig::faults`).
using TellFault = std::function<void(std::string_view key, const std::string& fault)>;
inline void IgnoreFault(std::string_view /*key*/, const std::string& /*fault*/) {}

}  // namespace brisklane
