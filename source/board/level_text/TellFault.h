#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace brisklane {

// Hears what is wrong with a level text, and how the line begins in which it stands. Who only plays the level needs not
// listen: its faults were told when its text was read (LevelConfig::faults).
using TellFault = std::function<void(std::string_view key, const std::string& fault)>;
inline void IgnoreFault(std::string_view /*key*/, const std::string& /*fault*/) {}

}  // namespace brisklane
