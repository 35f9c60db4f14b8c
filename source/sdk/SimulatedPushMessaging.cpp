#include "sdk/SimulatedPushMessaging.h"

#include "engine/device/Device.h"

namespace brisklane {

PushMessaging& PushMessaging::Instance() { return SimulatedPushMessaging::Instance(); }

std::string SimulatedPushMessaging::DeviceToken() const {
    if (Answer() == "none") return {};
    return Answer().empty() ? "push:" + Device::UniqueId() : Answer();
}

}  // namespace brisklane
