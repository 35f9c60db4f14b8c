#pragma once

#include <string>
#include <string_view>

#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

// Gives the social screens access to the player's account and the state of the connection. Main thread.
class BackendServiceManager : public engine::Singleton<BackendServiceManager> {
public:
    bool IsInternetReachable() const;
    bool IsAuthenticated() const;
    // True for a guest, whose account isn't linked with another service.
    bool IsAnonymous() const;
    bool IsProfileLoaded() const;
    // True if the backend only accepts sign-ins with Google, which need the player's browser.
    bool HasRealSignIn() const;
    const std::string& UserId() const;
    // `provider` is "facebook", "apple" or "google".
    bool HasProvider(std::string_view provider) const;

    // The player's experiment, and the variant of it that the loaded game data belongs to.
    std::string LoadedExperimentName() const;
    std::string LoadedVariantName() const;

    // Returns "Germany" for "DE", in the game's language, or "Country" if the code is unknown.
    std::string GetCountryName(std::string_view code) const;

    // Creates a guest account if nobody is signed in. Returns an empty string, or the reason for a failure.
    engine::Task<std::string> DeviceAuthetication();
    // Returns false after a failure. The player keeps the account then.
    engine::Task<bool> DeleteProfile();
};

inline BackendServiceManager& Account() { return BackendServiceManager::Instance(); }

}  // namespace brisklane
