/*
 * Runs the SDK's dependency check and holds work back until its result is known. Init starts the
 * check. Until it completes, ExecuteAfterInit queues actions in the shared state, and afterwards
 * it runs them directly. CheckDependencies builds on this and lets its callback through only if
 * the status is Available.
 */
#include "analytics/mirror/FirebaseApplication.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"

namespace brisklane {
namespace {

struct State {
    bool initialized = false;
    DependencyStatus status = DependencyStatus::Available;
    std::vector<std::function<void(DependencyStatus)>> waiting;
};
State state;
const OnProcessReset forget([] { state = {}; });

// An action that throws is only logged, so the remaining ones in the queue still run.
void Execute(const std::function<void(DependencyStatus)>& action) {
    try {
        action(state.status);
    } catch (...) {
        LogCurrentException("app platform");
    }
}

}  // namespace

void FirebaseApplication::Init() {
    // The default status is Available, so this keeps FirebaseStatus from reporting a usable SDK
    // while the check is still running.
    state.status = DependencyStatus::UnavailableDisabled;
    const auto check = AppPlatform::Instance().CheckAndFixDependencies();
    check.WhenDone([check] {
        state.status = check.Result();
        // Set before the queue runs, so that an action which itself calls ExecuteAfterInit gets
        // its inner action run at once instead of left in the list.
        state.initialized = true;
        for (const auto& action : std::exchange(state.waiting, {})) Execute(action);
    });
}

bool FirebaseApplication::Initialized() { return state.initialized; }
DependencyStatus FirebaseApplication::FirebaseStatus() { return state.status; }

void FirebaseApplication::ExecuteAfterInit(std::function<void(DependencyStatus)> action) {
    if (state.initialized)
        Execute(action);
    else
        state.waiting.push_back(std::move(action));
}

void FirebaseApplication::CheckDependencies(std::function<void()> callback) {
    ExecuteAfterInit([callback = std::move(callback)](DependencyStatus status) {
        if (status == DependencyStatus::Available) return callback();
        LogError("Could not resolve all Firebase dependencies: {}", boost::describe::enum_to_string(status, "?"));
    });
}

}  // namespace brisklane
