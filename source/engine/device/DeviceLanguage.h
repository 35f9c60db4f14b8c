#pragma once

#include <string>

namespace engine {

// The language that the device is set to, by its English name: "French"; "Unknown" when it can't be told.
std::string DeviceLanguage();
// As if the device were set to it; empty for the real one.
void SetDeviceLanguage(std::string name);

}  // namespace engine
