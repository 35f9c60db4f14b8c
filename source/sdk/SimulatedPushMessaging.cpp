#include "engine/core/Singleton.h"
#include "engine/device/Device.h"
#include "sdk/PushMessaging.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "push". It never delivers a message. Its reply is the device token. "none" simulates a device without
// the service.
class SimulatedPushMessaging : public PushMessaging, public Simulation, public Singleton<SimulatedPushMessaging> {
public:
    using Singleton::Instance;
    SimulatedPushMessaging() : Simulation("push") {}
    std::string DeviceToken() const override;
};

PushMessaging& PushMessaging::Instance() { return SimulatedPushMessaging::Instance(); }

std::string SimulatedPushMessaging::DeviceToken() const {
    if (Reply() == "none") return {};
    return Reply().empty() ? "push:" + Device::UniqueId() : Reply();
}

}  // namespace brisklane
