#include "engine/core/Singleton.h"
#include "engine/core/Task.h"
#include "sdk/AppleSignIn.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "apple". By default, the device has no such login. Any reply adds one: "cancelled", or the name of the
// player who signs in.
class SimulatedApple : public AppleSignIn, public Simulation, public Singleton<SimulatedApple> {
public:
    using Singleton::Instance;
    SimulatedApple() : Simulation("apple") {}

    bool IsAvailable() const override { return !Reply().empty(); }
    void SignIn(LoginCompleted completed) override;
};

AppleSignIn& AppleSignIn::Instance() { return SimulatedApple::Instance(); }

void SimulatedApple::SignIn(LoginCompleted completed) {
    RecordCall("sign in");
    Delay(0.5).WhenDone([reply = Reply(), completed = std::move(completed)] {
        if (reply.empty())
            completed(0, {.error = "AppleSignIn only works on Apple Devices."});
        else if (reply == "cancelled")
            completed(0, {.userHasCancelled = true});
        else
            completed(1, {.userId = reply, .displayName = reply, .idToken = "apple:" + reply});
    });
}

}  // namespace brisklane
