#pragma once

#include <boost/describe/enum.hpp>
#include <exception>
#include <string>

#include "engine/core/Task.h"
#include "engine/core/Value.h"

namespace brisklane {

using namespace engine;

// What the app platform found out about itself on this device; the numbers are its own.
BOOST_DEFINE_ENUM_CLASS(DependencyStatus, Available, UnavailableDisabled, UnavailableInvalid, UnavailableMissing,
                        UnavailablePermission, UnavailableUpdateRequired, UnavailableUpdating, UnavailableOther)

// The app platform's service on the phone: it counts events, sorts players by properties and collects crashes.
class AppPlatform {
public:
    // The one of this device: a simulation.
    static AppPlatform& Instance();
    virtual ~AppPlatform() = default;

    // Nothing else may be asked before this has answered Available.
    virtual Task<DependencyStatus> CheckAndFixDependencies() = 0;

    // Parameters are texts, whole numbers and doubles.
    virtual void LogEvent(const std::string& name, const Value::Map& parameters) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    // Id and properties, and the events that it has not sent yet.
    virtual void ForgetUser() = 0;

    // --- its crash reporter
    virtual void CollectCrashes() = 0;
    virtual void SetCrashUserId(const std::string& id) = 0;
    virtual void SetCrashKey(const std::string& key, const std::string& value) = 0;
    virtual void ReportHandled(const std::exception_ptr& error) = 0;
};

}  // namespace brisklane
