#pragma once

#include <string_view>
#include <vector>

#include "sdk/AppPlatform.h"

namespace brisklane {

// Takes everything, sends nothing, and writes into the log what it was asked.
class SimulatedAppPlatform : public AppPlatform {
public:
    static SimulatedAppPlatform& Instance();

    // --- for those who play the platform's part
    DependencyStatus Status = DependencyStatus::Available;
    double SecondsToAnswer = 0.5;
    // The calls so far, as they stand in the log: "event level_end {...}", "user property platform = Android".
    std::vector<std::string> Calls;

    Task<DependencyStatus> CheckAndFixDependencies() override;
    void LogEvent(const std::string& name, const Value::Map& parameters) override;
    void SetUserId(const std::string& id) override;
    void SetUserProperty(const std::string& name, const std::string& value) override;
    void CollectCrashes() override { Note("collect crashes"); }
    void SetCrashUserId(const std::string& id) override;
    void SetCrashKey(const std::string& key, const std::string& value) override;
    void ReportHandled(const std::exception_ptr& error) override;

private:
    void Note(std::string call);
};

}  // namespace brisklane
