#pragma once

#include <functional>

#include "sdk/AppPlatform.h"

namespace brisklane {

// Starts the SDK of the app platform, and holds back calls until the SDK has started. Main thread only.
class FirebaseApplication {
public:
    // Call this once, when the first scene is loaded.
    static void Init();
    // True if the SDK has finished starting, even if that failed.
    static bool Initialized();
    static DependencyStatus FirebaseStatus();

    // Calls `action` when the SDK has finished starting, or at once if it already has. Keeps the order of the calls.
    static void ExecuteAfterInit(std::function<void(DependencyStatus)> action);
    // Calls `callback` when the SDK can be used. If it can't, logs the reason.
    static void CheckDependencies(std::function<void()> callback);
};

}  // namespace brisklane
