#pragma once

#include "engine/core/Singleton.h"
#include "sdk/ConsentPlatform.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Asks with a sheet of two buttons and remembers the answer from run to run. "failed": it has no line.
class SimulatedConsentPlatform : public ConsentPlatform, public Simulation, public Singleton<SimulatedConsentPlatform> {
public:
    using Singleton::Instance;
    SimulatedConsentPlatform() : Simulation("consent") {}

    void InitModule(bool isDebug, const std::string& testDeviceHashId) override;
    Task<std::optional<std::string>> LoadConsent() override;
    Task<std::string> PresentScreen(bool userAction) override;

private:
    Task<> Connect();
};

}  // namespace brisklane
