#include "sdk/SimulatedGoogle.h"

#include "sdk/SignInSheet.h"

namespace brisklane {

GoogleSignIn& GoogleSignIn::Instance() { return SimulatedGoogle::Instance(); }

Task<GoogleSignIn::AuthRequest> SimulatedGoogle::SignIn(bool isSilent) {
    Note("sign in", {{"silent", isSilent}});
    const Task<> answered = Delay(0.5);
    co_await answered;
    std::string answer = Answer();
    if (answer.empty()) {
        const Task<std::string> asking = SignInSheet::Ask("GOOGLE");
        answer = co_await asking;
    }
    if (answer == "cancelled") co_return AuthRequest{{}, "The player cancelled"};
    const std::string user = answer == "no token" ? "player" : answer;
    GoogleSignIn::Credentials credentials{.UserID = user, .DisplayName = user, .GivenName = user};
    if (answer != "no token") credentials.AuthToken = "google:" + user;
    co_return AuthRequest{credentials, {}};
}

}  // namespace brisklane
