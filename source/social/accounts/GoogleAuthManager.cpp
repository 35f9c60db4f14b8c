/*
 * Wraps the Google sign-in so that callers get credentials or `std::nullopt` instead of an
 * exception. `LogIn` and `LogOut` work on the same `googleSignIn` object.
 */
#include "social/accounts/GoogleAuthManager.h"

#include "engine/core/Log.h"
#include "foundation/logging/LogChannels.h"

namespace brisklane {

GoogleSignInAuthentication GoogleAuthManager::Create() {
    return GoogleSignInAuthentication(Log(LogChannels::Console("googleSignIn", LogLevel::All)));
}

Task<std::optional<GoogleSignIn::Credentials>> GoogleAuthManager::LogIn(bool isSilent, std::stop_token stop) {
    LogInfo("GetGoogleCredential 1  {}", ToText(IsUserLoggegIn()));
    try {
        const GoogleSignIn::Credentials credentials = AWAIT(googleSignIn.RequestCredentials(std::move(stop), isSilent));
        LogInfo("GetGoogleCredential {} {} {}", ToText(IsUserLoggegIn()), credentials.UserID, credentials.DisplayName);
        co_return credentials;
    } catch (const std::exception& error) {
        LogWarning("GetGoogleCredential Exception {}", error.what());
    }
    co_return std::nullopt;
}

void GoogleAuthManager::LogOut() {
    googleSignIn.SignOut();
    // The signed-out object is replaced by a new one from `Create`, so the next `LogIn` doesn't
    // start with anything the old one held.
    googleSignIn = Create();
}

}  // namespace brisklane
