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

// Signs the player in with Google: in the browser if the backend needs a real sign-in, otherwise in a simulated dialog.
// Must outlive its tasks. Main thread only.
class GoogleSignInAuthentication {
public:
    using Credentials = GoogleSignIn::Credentials;

    explicit GoogleSignInAuthentication(Log log) : log(std::move(log)) {}

    bool IsConnected() const { return credentials.has_value(); }
    // Lets the player sign in, or returns the credentials of an earlier sign-in. A real sign-in is needed each time,
    // because its token works only once. If `isSilent` is true, fails instead of opening the browser.
    Task<Credentials> RequestCredentials(std::stop_token stop, bool isSilent = false);
    // Signs the player out on the device, but keeps the credentials.
    void SignOut() { GoogleSignIn::Instance().SignOut(); }

private:
    Task<Credentials> SignInForReal(std::string client, std::stop_token stop, bool isSilent);

    Log log;
    std::optional<Credentials> credentials;
};

}  // namespace brisklane
