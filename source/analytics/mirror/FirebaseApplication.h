#pragma once

#include <functional>

#include "sdk/AppPlatform.h"

namespace brisklane {

// Starts the app platform's service and keeps what is to be done with it until it has answered. Main thread.
class FirebaseApplication {
public:
    // Once, when the first scene is there.
    static void Init();
    // The service has answered, whatever it said.
    static bool Initialized();
    static DependencyStatus FirebaseStatus();

    // At once when the service has answered already; else then, in order.
    static void ExecuteAfterInit(std::function<void(DependencyStatus)> action);
    // Calls back once the service can be used, and logs why when it can't.
    static void CheckDependencies(std::function<void()> callback);
};

}  // namespace brisklane
