#include "engine/core/Singleton.h"
#include "engine/data/Preferences.h"
#include "sdk/GoogleSignIn.h"
#include "sdk/SignInDialog.h"
#include "sdk/Simulation.h"

namespace brisklane {

// The simulation "google". By default, it shows a login dialog, unless the player is still signed in on this device.
// Replies that replace the dialog: "cancelled" and "no token". Any other reply is the name of the player who signs in.
class SimulatedGoogle : public GoogleSignIn, public Simulation, public Singleton<SimulatedGoogle> {
public:
    using Singleton::Instance;
    SimulatedGoogle() : Simulation("google") {}

    Task<AuthRequest> SignIn(bool isSilent) override;
    void SignOut() override;
};

constexpr const char* userKey = "SimulatedGoogleUser";

GoogleSignIn& GoogleSignIn::Instance() { return SimulatedGoogle::Instance(); }

Task<GoogleSignIn::AuthRequest> SimulatedGoogle::SignIn(bool isSilent) {
    RecordCall("sign in", {{"silent", isSilent}});
    AWAIT(Delay(0.5));
    std::string reply = Reply();
    if (reply.empty()) reply = Preferences::GetText(userKey);
    if (reply.empty() && isSilent) reply = "cancelled";
    if (reply.empty()) reply = AWAIT(SignInDialog::Show("GOOGLE"));
    if (reply == "cancelled") co_return AuthRequest{{}, "The player cancelled"};
    const std::string user = reply == "no token" ? "player" : reply;
    GoogleSignIn::Credentials credentials{.UserID = user, .DisplayName = user, .GivenName = user};
    if (reply != "no token") credentials.AuthToken = "google:" + user;
    Preferences::SetText(userKey, user);
    Preferences::Save();
    co_return AuthRequest{credentials, {}};
}

void SimulatedGoogle::SignOut() {
    RecordCall("sign out");
    Preferences::Delete(userKey);
    Preferences::Save();
}

}  // namespace brisklane
