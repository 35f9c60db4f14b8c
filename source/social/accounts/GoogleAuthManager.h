#pragma once

#include <optional>

#include "backend/sign_in/GoogleSignInAuthentication.h"

namespace brisklane {

// The player's sign-in at Google. Lives as long as the process.
class GoogleAuthManager {
public:
    // No credentials when the sign-in failed or the player cancelled it.
    Task<std::optional<GoogleSignIn::Credentials>> LogIn();
    // The next sign-in asks the player again, who may want another account.
    void LogOut();
    bool IsUserLoggegIn() const { return googleSignIn.IsConnected(); }

private:
    static GoogleSignInAuthentication Create();
    GoogleSignInAuthentication googleSignIn = Create();
};

}  // namespace brisklane
