#pragma once

#include <string>

#include "engine/device/Device.h"

namespace brisklane {

class IProxyInfoProvider {
public:
    virtual ~IProxyInfoProvider() = default;
};

// What decides on a phone how its proxy is to be found. Requests go without one all the same.
class ProxyInfoProvider : public IProxyInfoProvider {
public:
    static int GetSDKInt() { return engine::Device::Facts().ApiLevel; }
    static const std::string& GetMainActivity() { return engine::Device::Facts().MainActivity; }

    const int ApiLevel = GetSDKInt();
    const std::string MainActivity = GetMainActivity();
};

}  // namespace brisklane
