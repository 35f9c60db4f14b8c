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

// Gets the player's sign-in at Google. It must outlive its tasks. Main thread.
class GoogleSignInAuthentication {
public:
    using Credentials = GoogleSignIn::Credentials;

    explicit GoogleSignInAuthentication(Log log) : log(std::move(log)) {}

    bool IsConnected() const { return credentials.has_value(); }
    // Shows the phone's sign-in, unless there are credentials from before.
    Task<Credentials> RequestCredentials(std::stop_token stop);
    // The phone forgets the player; the credentials stay good.
    void SignOut() { GoogleSignIn::Instance().SignOut(); }

private:
    Log log;
    std::optional<Credentials> credentials;
};

}  // namespace brisklane
