#include "analytics/mirror/FirebaseApplication.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"

namespace brisklane {
namespace {

struct PlatformState {
    bool initialized = false;
    DependencyStatus status = DependencyStatus::Available;
    std::vector<std::function<void(DependencyStatus)>> waiting;
};
PlatformState platform;
const OnProcessReset forgetPlatform([] { platform = {}; });

void Execute(const std::function<void(DependencyStatus)>& action) {
    try {
        action(platform.status);
    } catch (...) {
        LogCurrentException("app platform");
    }
}

}  // namespace

void FirebaseApplication::Init() {
    platform.status = DependencyStatus::UnavailableDisabled;
    const auto check = AppPlatform::Instance().CheckAndFixDependencies();
    check.WhenDone([check] {
        platform.status = check.Result();
        platform.initialized = true;
        for (const auto& action : std::exchange(platform.waiting, {})) Execute(action);
    });
}

bool FirebaseApplication::Initialized() { return platform.initialized; }
DependencyStatus FirebaseApplication::FirebaseStatus() { return platform.status; }

void FirebaseApplication::ExecuteAfterInit(std::function<void(DependencyStatus)> action) {
    if (platform.initialized)
        Execute(action);
    else
        platform.waiting.push_back(std::move(action));
}

void FirebaseApplication::CheckDependencies(std::function<void()> callback) {
    ExecuteAfterInit([callback = std::move(callback)](DependencyStatus status) {
        if (status == DependencyStatus::Available) return callback();
        LogError("Could not resolve all Firebase dependencies: {}", boost::describe::enum_to_string(status, "?"));
    });
}

}  // namespace brisklane
