/*
 * Declares a platform that notes each call under a short name instead of passing it on, while the
 * dependency check alone returns a result, as a task that callers must wait for.
 */
#pragma once

#include "engine/core/Singleton.h"
#include "sdk/AppPlatform.h"
#include "sdk/Simulation.h"

namespace brisklane {

// "platform" takes everything and sends nothing. It answers what it found out about itself, by the member's name:
// "UnavailableMissing".
class SimulatedAppPlatform : public AppPlatform, public Simulation, public Singleton<SimulatedAppPlatform> {
public:
    SimulatedAppPlatform() : Simulation("platform") {}

    Task<DependencyStatus> CheckAndFixDependencies() override;
    void LogEvent(const std::string& name, const Value::Map& parameters) override;
    // Differs from "crash_user_id" below: the ids for analytics and crashes are noted separately,
    // and setting one doesn't set the other.
    void SetUserId(const std::string& id) override { Note("user_id", {{"value", id}}); }
    void SetUserProperty(const std::string& name, const std::string& value) override;
    void ForgetUser() override { Note("forget_user"); }
    void CollectCrashes() override { Note("collect_crashes"); }
    void SetCrashUserId(const std::string& id) override { Note("crash_user_id", {{"value", id}}); }
    void SetCrashKey(const std::string& key, const std::string& value) override;
    // Notes a description of the exception, so the pointer needn't be kept.
    void ReportHandled(const std::exception_ptr& error) override { Note("handled", {{"error", Describe(error)}}); }
};

}  // namespace brisklane
