#pragma once

#include <string>

#include "engine/device/Device.h"

namespace brisklane {

class NativeUtilities {
public:
    // The id of the store app that installed the game; empty when nobody knows. Main thread.
    static std::string GetInstallerPackageName() { return engine::Device::Facts().InstallerId; }
};

}  // namespace brisklane
