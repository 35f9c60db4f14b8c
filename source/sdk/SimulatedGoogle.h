#pragma once

#include "engine/core/Singleton.h"
#include "sdk/GoogleSignIn.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Asks with a sheet who signs in. Answers, in place of the sheet: "cancelled", "no token"; any other word is the name
// of the one who signs in.
class SimulatedGoogle : public GoogleSignIn, public Simulation, public Singleton<SimulatedGoogle> {
public:
    using Singleton::Instance;
    SimulatedGoogle() : Simulation("google") {}

    Task<AuthRequest> SignIn(bool isSilent) override;
    void SignOut() override { Note("sign out"); }
};

}  // namespace brisklane
