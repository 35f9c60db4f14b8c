/*
 * Wraps the sign-in with Apple so that callers get credentials or nothing, and needn't handle its
 * exceptions. The connection state isn't kept here but asked of `appleSignIn` each time.
 */
#include "social/accounts/AppleAuthManager.h"

#include "engine/core/Log.h"
#include "foundation/logging/LogChannels.h"

namespace brisklane {

// Initializes the `appleSignIn` member, giving it a log channel of its own.
AppleSignInAuthentication AppleAuthManager::Create() {
    return AppleSignInAuthentication(Log(LogChannels::Console("appleSignIn", LogLevel::All)));
}

void AppleAuthManager::LogOut() {
    if (IsUserLoggedIn()) appleSignIn.Disconnect();
}

Task<std::optional<AppleCredentials>> AppleAuthManager::LogIn() {
    LogInfo("GetAppleCredential {} {}", ToText(IsCurrentPlatformSupported()), ToText(IsUserLoggedIn()));
    try {
        const AppleCredentials credentials = AWAIT(appleSignIn.RequestCredentials({}));
        LogInfo("GetAppleCredential {} {} {}", ToText(IsUserLoggedIn()), credentials.UserId, credentials.UserName);
        co_return credentials;
    } catch (const AppleAuthException& error) {
        // Both handlers only log and then fall through to `std::nullopt`, so a caller can't tell a
        // cancelled sign-in from a failed one.
        LogWarning("GetAppleCredential AppleAuthException {}", error.what());
    } catch (const std::exception& error) {
        LogWarning("GetAppleCredential Exception {}", error.what());
    }
    co_return std::nullopt;
}

}  // namespace brisklane
