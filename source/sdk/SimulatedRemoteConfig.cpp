#include "sdk/SimulatedRemoteConfig.h"

#include "engine/core/Json.h"

namespace brisklane {

RemoteConfig& RemoteConfig::Instance() { return Singleton<SimulatedRemoteConfig>::Instance(); }

Task<> SimulatedRemoteConfig::Fetch() {
    Note("fetch");
    const Task<> answered = Delay(0.1);
    co_await answered;
    if (LastFetch().Status == RemoteConfigStatus::Failure) throw Exception("Remote configuration: " + Answer());
}

RemoteConfig::FetchInfo SimulatedRemoteConfig::LastFetch() {
    if (Answer() == "pending") return {RemoteConfigStatus::Pending};
    if (Answer() == "failed") return {RemoteConfigStatus::Failure, RemoteConfigFailure::Error};
    if (Answer() == "throttled")
        return {RemoteConfigStatus::Failure, RemoteConfigFailure::Throttled, Clock::UtcNow() + std::chrono::hours(1)};
    return {};
}

std::string SimulatedRemoteConfig::GetText(const std::string& name) {
    if (!Answer().starts_with('{')) return {};
    const Value values = ParseJson(Answer());
    const Value* value = values.As<Value::Map>()->Find(name);
    const std::string* text = value ? value->As<std::string>() : nullptr;
    return text ? *text : std::string();
}

}  // namespace brisklane
