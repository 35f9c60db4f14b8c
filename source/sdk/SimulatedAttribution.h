#pragma once

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/AttributionSdk.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "attribution". It records all calls and sends nothing. If its reply is a number, each purchase raises
// ConversionValueUpdated with this value. If it's a JSON object when the SDK starts, it contains the parameters of the
// link that led to the app store.
class SimulatedAttribution : public AttributionSdk, public Simulation, public Singleton<SimulatedAttribution> {
public:
    using Singleton::Instance;
    SimulatedAttribution() : Simulation("attribution") {}

    void Start(const Configuration& configuration) override;
    void SetCustomUserId(const std::string& id) override { RecordCall("setCustomUserId", {{"id", id}}); }
    void RegisterAppForAdNetworkAttribution() override { RecordCall("registerAppForAdNetworkAttribution"); }
    std::optional<int> ConversionValue() const override;
    void SendEvent(const std::string& name, const Value::Map& attributes) override;
    void Revenue(const std::string& currency, double amount) override;
    void SendCustomRevenue(const CustomRevenue& revenue) override;
    void AdRevenue(const AdData& data) override;
    void SetDeviceToken(const std::string&) override { RecordCall("setDeviceToken"); }
    void StopAllTracking() override { RecordCall("stopAllTracking"); }
    void ResumeAllTracking() override { RecordCall("resumeAllTracking"); }

private:
    Task<> FindDeferredLink(std::string parameters);
};

}  // namespace brisklane
