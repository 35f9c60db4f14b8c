#pragma once

#include <optional>

#include "backend/sign_in/AppleSignInAuthentication.h"

namespace brisklane {

// The player's sign-in with Apple, on devices that support it. Lives as long as the process.
class AppleAuthManager {
public:
    // Returns `std::nullopt` if the sign-in fails or the player cancels it.
    Task<std::optional<AppleCredentials>> LogIn();
    void LogOut();
    bool IsUserLoggedIn() const { return appleSignIn.IsConnected(); }
    bool IsCurrentPlatformSupported() const { return appleSignIn.IsAvailable(); }

private:
    static AppleSignInAuthentication Create();
    AppleSignInAuthentication appleSignIn = Create();
};

}  // namespace brisklane
