#pragma once

#include <stop_token>

#include "foundation/logging/Log.h"
#include "sdk/GoogleSignIn.h"

namespace brisklane {

class AuthenticationException : public Exception {
    using Exception::Exception;
};
class MissingServerTokenException : public AuthenticationException {
public:
    MissingServerTokenException() : AuthenticationException("SDK Login did not return a valid server token.") {}
};

// Signs the player in with Google. Must outlive its tasks. Main thread only.
class GoogleSignInAuthentication {
public:
    using Credentials = GoogleSignIn::Credentials;

    explicit GoogleSignInAuthentication(Log log) : log(std::move(log)) {}

    bool IsConnected() const { return credentials.has_value(); }
    // Shows the system's sign-in dialog, or returns the credentials of an earlier sign-in.
    Task<Credentials> RequestCredentials(std::stop_token stop);
    // Signs the player out on the device, but keeps the credentials.
    void SignOut() { GoogleSignIn::Instance().SignOut(); }

private:
    Log log;
    std::optional<Credentials> credentials;
};

}  // namespace brisklane
