#pragma once

#include "engine/core/Singleton.h"
#include "sdk/AppleSignIn.h"
#include "sdk/Simulation.h"

namespace brisklane {

// This phone has no such sign-in. Any answer turns it into one that has it: "cancelled", or the name of the one who
// signs in.
class SimulatedApple : public AppleSignIn, public Simulation, public Singleton<SimulatedApple> {
public:
    using Singleton::Instance;
    SimulatedApple() : Simulation("apple") {}

    bool IsAvailable() const override { return !Answer().empty(); }
    void SignIn(LoginCompleted completed) override;
};

}  // namespace brisklane
