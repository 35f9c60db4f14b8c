#pragma once

#include <string>

#include "engine/device/Device.h"

namespace brisklane {

class NativeUtilities {
public:
    // The id of the app store that installed the game. Empty if it's unknown. Main thread only.
    static std::string GetInstallerPackageName() { return engine::Device::Facts().InstallerId; }
};

}  // namespace brisklane
