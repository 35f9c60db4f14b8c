#pragma once

#include "engine/core/Singleton.h"
#include "sdk/FacebookSdk.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Signs in "player" after half a second. Answers: "cancelled", "offline", "failed"; any other word is the name of the
// one who signs in.
class SimulatedFacebook : public FacebookSdk, public Simulation, public Singleton<SimulatedFacebook> {
public:
    using Singleton::Instance;
    SimulatedFacebook() : Simulation("facebook") {}

    Task<> Init() override;
    bool IsInitialized() const override { return initialized; }
    void SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) override;
    Task<LoginResult> LogInWithReadPermissions(const std::vector<std::string>& permissions) override;
    bool IsLoggedIn() const override { return CurrentAccessToken().has_value(); }
    std::optional<AccessToken> CurrentAccessToken() const override;
    void LogOut() override;

private:
    bool initialized = false;
};

}  // namespace brisklane
