#include "sdk/SimulatedApple.h"

#include "engine/core/Task.h"

namespace brisklane {

AppleSignIn& AppleSignIn::Instance() { return SimulatedApple::Instance(); }

void SimulatedApple::SignIn(LoginCompleted completed) {
    Note("sign in");
    Delay(0.5).WhenDone([answer = Answer(), completed = std::move(completed)] {
        if (answer.empty())
            completed(0, {.error = "AppleSignIn only works on Apple Devices."});
        else if (answer == "cancelled")
            completed(0, {.userHasCancelled = true});
        else
            completed(1, {.userId = answer, .displayName = answer, .idToken = "apple:" + answer});
    });
}

}  // namespace brisklane
