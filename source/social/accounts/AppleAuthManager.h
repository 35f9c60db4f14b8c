#pragma once

#include <optional>

#include "backend/sign_in/AppleSignInAuthentication.h"

namespace brisklane {

// The player's sign-in with Apple, on devices that support it. Lives as long as the process.
class AppleAuthManager {
public:
    // `std::nullopt` if the sign-in fails or is cancelled.
    Task<std::optional<AppleCredentials>> LogIn();
    void LogOut();
    bool IsUserLoggedIn() const { return appleSignIn.IsConnected(); }
    bool IsCurrentPlatformSupported() const { return appleSignIn.IsAvailable(); }

private:
    static AppleSignInAuthentication Create();
    AppleSignInAuthentication appleSignIn = Create();
};

}  // namespace brisklane
