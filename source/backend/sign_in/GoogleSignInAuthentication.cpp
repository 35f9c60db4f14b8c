#include "backend/sign_in/GoogleSignInAuthentication.h"

namespace brisklane {

Task<GoogleSignIn::Credentials> GoogleSignInAuthentication::RequestCredentials(std::stop_token stop) {
    if (credentials) {
        AWAIT(Yield());
        co_return *credentials;
    }
    const GoogleSignIn::AuthRequest answer = AWAIT(GoogleSignIn::Instance().SignIn(false));
    if (stop.stop_requested()) throw TaskCanceledException();
    if (!answer.Error.empty()) {
        log.ErrorFormat("StartLoginFlow Error: {0}", answer.Error);
        throw AuthenticationException(answer.Error);
    }
    if (!answer.Credentials || answer.Credentials->AuthToken.empty()) {
        log.Error("StartLoginFlow Error: No Server token received from Google.");
        throw MissingServerTokenException();
    }
    credentials = answer.Credentials;
    co_return *credentials;
}

}  // namespace brisklane
