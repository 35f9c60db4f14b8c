#pragma once

#include <functional>

#include "analytics/events/BuiltInEvents.h"

namespace brisklane {

// What analytics tells of the hardware, all but its chipset. Main thread.
void FillDeviceInfo(DeviceInfoParameters& parameters);

// The chip that the device is built around; throws when it can't be told.
std::string GetChipsetName();
// The same; none after a failure, which goes into the log and to the crash reporter.
std::optional<std::string> RetrieveChipset(const std::function<std::string()>& identify = GetChipsetName);

// Only small letters and digits: "Mali-G72 MP3(TM)" becomes "malig72mp3".
std::string GetTrimmedGPUName(std::string name);

}  // namespace brisklane
