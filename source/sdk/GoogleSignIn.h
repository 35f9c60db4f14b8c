#pragma once

#include <optional>
#include <string>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

// The phone's own sign-in with the player's Google account.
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
    // The answer to a sign-in: one of the two is set.
    struct AuthRequest {
        std::optional<GoogleSignIn::Credentials> Credentials;
        std::string Error;
    };

    static GoogleSignIn& Instance();
    virtual ~GoogleSignIn() = default;
    // A silent one shows the player nothing.
    virtual Task<AuthRequest> SignIn(bool isSilent) = 0;
    virtual void SignOut() = 0;
};

}  // namespace brisklane
