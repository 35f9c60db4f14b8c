#include "sdk/SimulatedGoogle.h"

namespace brisklane {

GoogleSignIn& GoogleSignIn::Instance() { return SimulatedGoogle::Instance(); }

Task<GoogleSignIn::AuthRequest> SimulatedGoogle::SignIn(bool isSilent) {
    Note("sign in", {{"silent", isSilent}});
    const Task<> answered = Delay(0.5);
    co_await answered;
    const std::string answer = Answer();
    if (answer == "cancelled") co_return AuthRequest{{}, "The player cancelled"};
    const std::string user = answer.empty() || answer == "no token" ? "player" : answer;
    GoogleSignIn::Credentials credentials{.UserID = user, .DisplayName = user, .GivenName = user};
    if (answer != "no token") credentials.AuthToken = "google:" + user;
    co_return AuthRequest{credentials, {}};
}

}  // namespace brisklane
