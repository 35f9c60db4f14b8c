#pragma once

#include <optional>
#include <string>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

class GoogleSignIn {
public:
    struct Credentials {
        std::string UserID;
        std::string DisplayName;
        std::string GivenName;
        std::string FamilyName;
        std::string Email;
        std::string PhotoUrl;
        std::string AuthToken;  // for the game's backend
    };
    // Only one of the members is set.
    struct AuthRequest {
        std::optional<GoogleSignIn::Credentials> Credentials;
        std::string Error;
    };

    static GoogleSignIn& Instance();
    virtual ~GoogleSignIn() = default;
    // If `isSilent` is true, shows no dialog. Then only succeeds if the player is still signed in on this device.
    virtual Task<AuthRequest> SignIn(bool isSilent) = 0;
    virtual void SignOut() = 0;
};

}  // namespace brisklane
