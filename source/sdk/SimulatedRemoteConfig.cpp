/*
 * Simulates a remote configuration that has no state except its reply. LastFetch translates the
 * reply into a status, Fetch waits and throws if this status is a failure, and GetText parses the
 * reply again at each call. A changed reply therefore takes effect at once, without another Fetch
 * or Activate.
 */
#include "engine/core/Json.h"
#include "engine/core/Singleton.h"
#include "sdk/RemoteConfig.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "remoteconfig". Its reply contains the values: {"experiment":"levels","variant":"B"}. The replies
// "throttled", "failed" and "pending" simulate requests without a result.
class SimulatedRemoteConfig : public RemoteConfig, public Simulation, public Singleton<SimulatedRemoteConfig> {
public:
    SimulatedRemoteConfig() : Simulation("remoteconfig") {}

    Task<> Fetch() override;
    FetchInfo LastFetch() override;
    void Activate() override { RecordCall("activate"); }
    std::string GetText(const std::string& name) override;
};

RemoteConfig& RemoteConfig::Instance() { return Singleton<SimulatedRemoteConfig>::Instance(); }

Task<> SimulatedRemoteConfig::Fetch() {
    RecordCall("fetch");
    AWAIT(Delay(startDelay));
    // The reply "pending" doesn't throw: Fetch ends normally, and only LastFetch tells that
    // there's no result.
    if (LastFetch().Status == RemoteConfigStatus::Failure) throw Exception("Remote configuration: " + Reply());
}

RemoteConfig::FetchInfo SimulatedRemoteConfig::LastFetch() {
    if (Reply() == "pending") return {RemoteConfigStatus::Pending};
    if (Reply() == "failed") return {RemoteConfigStatus::Failure, RemoteConfigFailure::Error};
    // The time is one hour after this call, so it moves on with each call.
    if (Reply() == "throttled")
        return {RemoteConfigStatus::Failure, RemoteConfigFailure::Throttled, Clock::UtcNow() + std::chrono::hours(1)};
    return {};
}

std::string SimulatedRemoteConfig::GetText(const std::string& name) {
    // Keeps words such as "failed" away from the parser. It also ensures that the parsed value is
    // an object, which the unchecked access to the map below needs.
    if (!Reply().starts_with('{')) return {};
    const Value values = ParseJson(Reply());
    const Value* value = values.As<Value::Map>()->Find(name);
    // A missing name and a value that isn't text, such as a number, both give an empty string.
    const std::string* text = value ? value->As<std::string>() : nullptr;
    return text ? *text : std::string();
}

}  // namespace brisklane
