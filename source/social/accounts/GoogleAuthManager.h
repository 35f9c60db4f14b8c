#pragma once

#include <optional>

#include "backend/sign_in/GoogleSignInAuthentication.h"

namespace brisklane {

// The player's sign-in with Google. Lives as long as the process.
class GoogleAuthManager {
public:
    // `std::nullopt` if the sign-in fails or is cancelled. If `isSilent` is true, never opens the browser.
    Task<std::optional<GoogleSignIn::Credentials>> LogIn(bool isSilent = false, std::stop_token stop = {});
    // Signs out, so that the player can choose another account at the next sign-in.
    void LogOut();
    bool IsUserLoggegIn() const { return googleSignIn.IsConnected(); }

private:
    static GoogleSignInAuthentication Create();
    GoogleSignInAuthentication googleSignIn = Create();
};

}  // namespace brisklane
