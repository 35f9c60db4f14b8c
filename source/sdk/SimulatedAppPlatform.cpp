/*
 * Stands in for the app platform by recording analytics, user and crash calls under short names.
 * Only the dependency check gives an answer: it waits, then turns the reply into a status. The
 * other methods return nothing, so their effect can be seen only in the recorded calls.
 */
#include <boost/describe/enum_from_string.hpp>

#include "engine/core/Singleton.h"
#include "sdk/AppPlatform.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "platform". It records all calls and sends nothing. To simulate a problem, set its reply to a member
// of DependencyStatus, such as "UnavailableMissing".
class SimulatedAppPlatform : public AppPlatform, public Simulation, public Singleton<SimulatedAppPlatform> {
public:
    SimulatedAppPlatform() : Simulation("platform") {}

    Task<DependencyStatus> CheckAndFixDependencies() override;
    void LogEvent(const std::string& name, const Value::Map& parameters) override;
    void SetUserId(const std::string& id) override { RecordCall("user_id", {{"value", id}}); }
    void SetUserProperty(const std::string& name, const std::string& value) override;
    void ForgetUser() override { RecordCall("forget_user"); }
    void CollectCrashes() override { RecordCall("collect_crashes"); }
    void SetCrashUserId(const std::string& id) override { RecordCall("crash_user_id", {{"value", id}}); }
    void SetCrashKey(const std::string& key, const std::string& value) override;
    // The exception is recorded as the text that Describe makes of it, not as the exception
    // itself.
    void ReportHandled(const std::exception_ptr& error) override {
        RecordCall("handled", {{"error", Describe(error)}});
    }
};

// Names the singleton base, because both base classes have an Instance and the plain name would be
// ambiguous.
AppPlatform& AppPlatform::Instance() { return Singleton<SimulatedAppPlatform>::Instance(); }

Task<DependencyStatus> SimulatedAppPlatform::CheckAndFixDependencies() {
    AWAIT(Delay(startDelay));
    auto status = DependencyStatus::Available;
    // Leaves the status unchanged if no member has exactly this name, so an empty or misspelled
    // reply means Available. The reply is read after the wait, so it can still be set during it.
    boost::describe::enum_from_string(Reply().c_str(), status);
    co_return status;
}

void SimulatedAppPlatform::LogEvent(const std::string& name, const Value::Map& parameters) {
    RecordCall("event", {{"name", name}, {"parameters", parameters}});
}
void SimulatedAppPlatform::SetUserProperty(const std::string& name, const std::string& value) {
    RecordCall("user_property", {{"name", name}, {"value", value}});
}
void SimulatedAppPlatform::SetCrashKey(const std::string& key, const std::string& value) {
    RecordCall("crash_key", {{"name", key}, {"value", value}});
}

}  // namespace brisklane
