#pragma once

#include <optional>

#include "backend/sign_in/AppleSignInAuthentication.h"

namespace brisklane {

// The player's sign-in with Apple, on phones that have it. Lives as long as the process.
class AppleAuthManager {
public:
    // None when it failed or the player cancelled it.
    Task<std::optional<AppleCredentials>> LogIn();
    // The phone offers no way; the next sign-in asks the player again all the same.
    void LogOut() { appleSignIn = AppleSignInAuthentication(LogChannel()); }
    bool IsUserLoggedIn() const { return appleSignIn.IsConnected(); }
    bool IsCurrentPlatformSupported() const { return appleSignIn.IsAvailable(); }

private:
    static Log LogChannel();
    AppleSignInAuthentication appleSignIn{LogChannel()};
};

}  // namespace brisklane
