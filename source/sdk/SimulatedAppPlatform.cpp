#include "sdk/SimulatedAppPlatform.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace brisklane {

AppPlatform& AppPlatform::Instance() { return SimulatedAppPlatform::Instance(); }

SimulatedAppPlatform& SimulatedAppPlatform::Instance() {
    static auto& platform = *new SimulatedAppPlatform;
    return platform;
}

Task<DependencyStatus> SimulatedAppPlatform::CheckAndFixDependencies() {
    const Task<> checked = Delay(SecondsToAnswer);
    co_await checked;
    co_return Status;
}

void SimulatedAppPlatform::LogEvent(const std::string& name, const Value::Map& parameters) {
    Note("event " + name + " " + WriteJson(parameters));
}
void SimulatedAppPlatform::SetUserId(const std::string& id) { Note("user id = " + id); }
void SimulatedAppPlatform::SetUserProperty(const std::string& name, const std::string& value) {
    Note("user property " + name + " = " + value);
}
void SimulatedAppPlatform::SetCrashUserId(const std::string& id) { Note("crash user id = " + id); }
void SimulatedAppPlatform::SetCrashKey(const std::string& key, const std::string& value) {
    Note("crash key " + key + " = " + value);
}
void SimulatedAppPlatform::ReportHandled(const std::exception_ptr& error) { Note("handled " + Describe(error)); }

void SimulatedAppPlatform::Note(std::string call) {
    LogInfo("App platform: {}", call);
    Calls.push_back(std::move(call));
}

}  // namespace brisklane
