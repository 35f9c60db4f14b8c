/*
 * Signs in by one of two ways, and the client id of the session decides which. With an id, each
 * request goes through the browser; without one, `GoogleSignIn` answers and its credentials are
 * reused.
 */
#include "backend/sign_in/GoogleSignInAuthentication.h"

#include "backend/session/QuvoBackendService.h"
#include "backend/sign_in/BrowserSignIn.h"

namespace brisklane {

Task<GoogleSignIn::Credentials> GoogleSignInAuthentication::SignInForReal(std::string client, std::stop_token stop,
                                                                          bool isSilent) {
    if (isSilent) throw AuthenticationException("The player has to sign in with the browser");
    const std::string token = AWAIT(SignInWithBrowser(std::move(client), std::move(stop)));
    // An empty value is enough to make `IsConnected` true. The token itself goes only to the
    // caller.
    credentials.emplace();  // without the token
    co_return Credentials{.AuthToken = token};
}

Task<GoogleSignIn::Credentials> GoogleSignInAuthentication::RequestCredentials(std::stop_token stop, bool isSilent) {
    const std::string client = Session().SignInClient();
    // Decided before the stored credentials are looked at, so they never answer a request that
    // needs the browser.
    if (!client.empty()) co_return AWAIT(SignInForReal(client, std::move(stop), isSilent));
    if (credentials) {
        AWAIT(Yield());
        co_return *credentials;
    }
    const GoogleSignIn::AuthRequest result = AWAIT(GoogleSignIn::Instance().SignIn(isSilent));
    // `SignIn` isn't given `stop`, so its answer is awaited first and then dropped.
    if (stop.stop_requested()) throw TaskCanceledException();
    if (!result.Error.empty()) {
        log.ErrorFormat("StartLoginFlow Error: {}", result.Error);
        throw AuthenticationException(result.Error);
    }
    // An answer without an error can still lack the token. Checking this first keeps such an
    // answer out of `credentials`.
    if (!result.Credentials || result.Credentials->AuthToken.empty()) {
        log.Error("StartLoginFlow Error: No Server token received from Google.");
        throw MissingServerTokenException();
    }
    credentials = result.Credentials;
    co_return *credentials;
}

}  // namespace brisklane
