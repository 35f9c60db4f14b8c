#include "backend/sign_in/GoogleSignInAuthentication.h"

namespace brisklane {

Task<GoogleSignIn::Credentials> GoogleSignInAuthentication::RequestCredentials(std::stop_token stop) {
    if (credentials) {
        AWAIT(Yield());
        co_return *credentials;
    }
    const GoogleSignIn::AuthRequest result = AWAIT(GoogleSignIn::Instance().SignIn(false));
    if (stop.stop_requested()) throw TaskCanceledException();
    if (!result.Error.empty()) {
        log.ErrorFormat("StartLoginFlow Error: {}", result.Error);
        throw AuthenticationException(result.Error);
    }
    if (!result.Credentials || result.Credentials->AuthToken.empty()) {
        log.Error("StartLoginFlow Error: No Server token received from Google.");
        throw MissingServerTokenException();
    }
    credentials = result.Credentials;
    co_return *credentials;
}

}  // namespace brisklane
