#pragma once

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/AttributionSdk.h"
#include "sdk/Simulation.h"

namespace brisklane {

// "attribution" takes everything and sends nothing. A number as answer is the conversion value that it then finds with
// each purchase; a JSON object before the start, the parameters of the link that had led to the store.
class SimulatedAttribution : public AttributionSdk, public Simulation, public Singleton<SimulatedAttribution> {
public:
    using Singleton::Instance;
    SimulatedAttribution() : Simulation("attribution") {}

    void Start(const Configuration& configuration) override;
    void SetCustomUserId(const std::string& id) override { Note("setCustomUserId", {{"id", id}}); }
    void RegisterAppForAdNetworkAttribution() override { Note("registerAppForAdNetworkAttribution"); }
    std::optional<int> ConversionValue() const override;
    void SendEvent(const std::string& name, const Value::Map& attributes) override;
    void Revenue(const std::string& currency, double amount) override;
    void SendCustomRevenue(const CustomRevenue& revenue) override;
    void AdRevenue(const AdData& data) override;
    void SetDeviceToken(const std::string&) override { Note("setDeviceToken"); }
    void StopAllTracking() override { Note("stopAllTracking"); }
    void ResumeAllTracking() override { Note("resumeAllTracking"); }

private:
    Task<> FindDeferredLink(std::string parameters);
};

}  // namespace brisklane
