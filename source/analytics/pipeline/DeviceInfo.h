#pragma once

#include <functional>

#include "analytics/events/BuiltInEvents.h"

namespace brisklane {

// Fills in the hardware of the device, except for its chipset. Main thread only.
void FillDeviceInfo(DeviceInfoParameters& parameters);

// Returns the name of the device's main chip. Throws if it's unknown.
std::string GetChipsetName();
// Like `GetChipsetName`, but doesn't throw. On failure, writes to the log and the crash reporter, and returns no value.
std::optional<std::string> RetrieveChipset(const std::function<std::string()>& identify = GetChipsetName);

// Returns the name in lower case, with only its letters and digits and without "(TM)": "Mali-G72 MP3(TM)" becomes
// "malig72mp3".
std::string GetTrimmedGPUName(std::string name);

}  // namespace brisklane
