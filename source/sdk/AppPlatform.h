#pragma once

#include <boost/describe/enum.hpp>
#include <exception>
#include <string>

#include "engine/core/Task.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// The state of the app platform on this device. The numbers are those of its SDK.
BOOST_DEFINE_ENUM_CLASS(DependencyStatus, Available, UnavailableDisabled, UnavailableInvalid, UnavailableMissing,
                        UnavailablePermission, UnavailableUpdateRequired, UnavailableUpdating, UnavailableOther)

// The SDK of the app platform: counts events, groups players by their properties, and collects crash reports.
class AppPlatform {
public:
    static AppPlatform& Instance();
    virtual ~AppPlatform() = default;

    // Don't call any other function before this has returned Available.
    virtual Task<DependencyStatus> CheckAndFixDependencies() = 0;

    // Parameters can be strings, whole numbers and doubles.
    virtual void LogEvent(const std::string& name, const Value::Map& parameters) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    // Deletes the user's id and properties, and all events that haven't been sent yet.
    virtual void ForgetUser() = 0;

    // --- crash reports
    virtual void CollectCrashes() = 0;
    virtual void SetCrashUserId(const std::string& id) = 0;
    virtual void SetCrashKey(const std::string& key, const std::string& value) = 0;
    virtual void ReportHandled(const std::exception_ptr& error) = 0;
};

}  // namespace brisklane
