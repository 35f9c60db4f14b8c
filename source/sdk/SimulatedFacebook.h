#pragma once

#include "engine/core/Singleton.h"
#include "sdk/FacebookSdk.h"
#include "sdk/Simulation.h"

namespace brisklane {

// Asks with a sheet who signs in. Answers, in place of the sheet: "cancelled", "offline", "failed"; any other word is
// the name of the one who signs in, perhaps with what that one refuses: "ann without user_friends". Whoever it is has
// the same friends.
class SimulatedFacebook : public FacebookSdk, public Simulation, public Singleton<SimulatedFacebook> {
public:
    using Singleton::Instance;
    SimulatedFacebook() : Simulation("facebook") {}

    Task<> Init() override;
    bool IsInitialized() const override { return initialized; }
    void SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) override;
    Task<LoginResult> LogInWithReadPermissions(std::vector<std::string> permissions) override;
    bool IsLoggedIn() const override { return CurrentAccessToken().has_value(); }
    bool HasPermission(const std::string& permission) const override;
    std::optional<AccessToken> CurrentAccessToken() const override;
    void LogOut() override;
    std::string CurrentProfileName() const override;
    Task<std::vector<std::string>> GetFriends() override;
    void ActivateApp() override { Note("activate"); }
    void SetUserId(const std::string& userId) override { Note("set user", {{"id", userId}}); }
    void LogAppEvent(const std::string& name) override { Note("app event", {{"name", name}}); }
    Task<std::string> GetAppLink() override;
    Task<std::string> FetchDeferredAppLink() override { return FinishedTask(std::string()); }

private:
    // On its own sheet, which covers the game meanwhile.
    Task<std::string> AskPlayer();
    void Take(const std::string& answer, const std::vector<std::string>& permissions);

    bool initialized = false;
};

}  // namespace brisklane
