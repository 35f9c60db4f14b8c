#pragma once

#include <optional>

#include "backend/sign_in/AppleSignInAuthentication.h"

namespace brisklane {

// The player's sign-in with Apple, on phones that have it. Lives as long as the process.
class AppleAuthManager {
public:
    // No credentials when the sign-in failed or the player cancelled it.
    Task<std::optional<AppleCredentials>> LogIn();
    void LogOut();
    bool IsUserLoggedIn() const { return appleSignIn.IsConnected(); }
    bool IsCurrentPlatformSupported() const { return appleSignIn.IsAvailable(); }

private:
    static AppleSignInAuthentication Create();
    AppleSignInAuthentication appleSignIn = Create();
};

}  // namespace brisklane
