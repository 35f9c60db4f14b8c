#include "engine/core/Singleton.h"
#include "sdk/GoogleSignIn.h"
#include "sdk/SignInSheet.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "google". By default, it shows a login dialog. Replies that replace the dialog: "cancelled" and "no
// token". Any other reply is the name of the player who signs in.
class SimulatedGoogle : public GoogleSignIn, public Simulation, public Singleton<SimulatedGoogle> {
public:
    using Singleton::Instance;
    SimulatedGoogle() : Simulation("google") {}

    Task<AuthRequest> SignIn(bool isSilent) override;
    void SignOut() override { Note("sign out"); }
};

GoogleSignIn& GoogleSignIn::Instance() { return SimulatedGoogle::Instance(); }

Task<GoogleSignIn::AuthRequest> SimulatedGoogle::SignIn(bool isSilent) {
    Note("sign in", {{"silent", isSilent}});
    AWAIT(Delay(0.5));
    std::string answer = Answer();
    if (answer.empty()) answer = AWAIT(SignInSheet::Ask("GOOGLE"));
    if (answer == "cancelled") co_return AuthRequest{{}, "The player cancelled"};
    const std::string user = answer == "no token" ? "player" : answer;
    GoogleSignIn::Credentials credentials{.UserID = user, .DisplayName = user, .GivenName = user};
    if (answer != "no token") credentials.AuthToken = "google:" + user;
    co_return AuthRequest{credentials, {}};
}

}  // namespace brisklane
