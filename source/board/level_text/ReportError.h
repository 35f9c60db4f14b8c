#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace brisklane {

// Called with each error in a level text. `key` is the beginning of the line that contains the error. To play a level,
// pass `IgnoreError`: its errors were already reported when the text was read (see `LevelConfig::errors`).
using ReportError = std::function<void(std::string_view key, const std::string& error)>;
inline void IgnoreError(std::string_view /*key*/, const std::string& /*error*/) {}

}  // namespace brisklane
