#include "sdk/SimulatedAppPlatform.h"

#include <boost/describe/enum_from_string.hpp>

namespace brisklane {

AppPlatform& AppPlatform::Instance() { return Singleton<SimulatedAppPlatform>::Instance(); }

Task<DependencyStatus> SimulatedAppPlatform::CheckAndFixDependencies() {
    const Task<> checked = Delay(0.5);
    co_await checked;
    auto status = DependencyStatus::Available;
    boost::describe::enum_from_string(Answer().c_str(), status);
    co_return status;
}

void SimulatedAppPlatform::LogEvent(const std::string& name, const Value::Map& parameters) {
    Note("event", {{"name", name}, {"parameters", parameters}});
}
void SimulatedAppPlatform::SetUserProperty(const std::string& name, const std::string& value) {
    Note("user_property", {{"name", name}, {"value", value}});
}
void SimulatedAppPlatform::SetCrashKey(const std::string& key, const std::string& value) {
    Note("crash_key", {{"name", key}, {"value", value}});
}

}  // namespace brisklane
