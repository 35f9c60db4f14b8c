/*
 * Turns the callback of the Apple SDK into a task, and keeps the credentials of a successful
 * sign-in so that later requests need no dialog until `Disconnect` clears them. Errors that the
 * SDK reports are logged before they are thrown, and nothing is stored until the answer has passed
 * all checks.
 */
#include "backend/sign_in/AppleSignInAuthentication.h"

namespace brisklane {
namespace {

Task<AppleUserInfo> SignIn(std::stop_token stop) {
    const TaskSource<AppleUserInfo> source;
    const std::stop_callback onStop(stop, [source] { source.SetCancelled(); });
    AppleSignIn::Instance().SignIn([source](int result, AppleUserInfo info) {
        // A result of 0 counts as a failure. It needs a text here, because `RequestCredentials`
        // never sees the number and looks only at the cancellation flag and the error.
        if (result == 0 && info.error.empty() && !info.userHasCancelled) info.error = "The sign-in failed";
        source.SetResult(std::move(info));
    });
    co_return AWAIT(source.GetTask());
}

}  // namespace

void AppleSignInAuthentication::Fail(const std::string& why) const {
    log.Error(why);
    throw AppleAuthException(why);
}

Task<AppleCredentials> AppleSignInAuthentication::RequestCredentials(std::stop_token stop) {
    if (!IsAvailable()) Fail("RequestCredentials called but AppleSignIn is not available");
    if (credentials) {
        AWAIT(Yield());
        co_return *credentials;
    }
    const AppleUserInfo info = AWAIT(SignIn(std::move(stop)));
    if (info.userHasCancelled) {
        log.Error("User has cancelled the login flow.");
        throw OperationCanceledException("User has cancelled the login flow.");
    }
    if (!info.error.empty()) {
        log.ErrorFormat("StartLoginFlow Error: {}", info.error);
        throw AppleAuthException(info.error);
    }
    // Only the id and the token are required. The name and the email may be empty.
    if (info.userId.empty() || info.idToken.empty()) Fail("Failed to get Apple UserId: Invalid data.");
    credentials = {info.userId, info.displayName, info.email, info.idToken};
    co_return *credentials;
}

void AppleSignInAuthentication::Disconnect() {
    if (IsAvailable()) return credentials.reset();
    log.Error("Disconnect( called but AppleSignIn is not available");
    throw AppleAuthException("Disconnect called but AppleSignIn is not available");
}

}  // namespace brisklane
