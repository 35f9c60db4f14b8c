// Links the player's account with one of another service, so that it can be found again on every device.
#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <string>

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(Authentication_Type, GOOGLE, APPLE, FACEBOOK)

// Has the player sign in there. An account of the game that is linked with that sign-in already takes the place of this
// one: then the game starts anew. `answered` hears in all other cases whether the link stands; whatever went wrong has
// been told. Does nothing while another sign-in is under way.
void ConnectAccount(Authentication_Type network, std::function<void(bool linked)> answered);

// Signs in whoever could not be at the start, and links again what the profile remembers and the account lacks, since
// it had to be made anew. Tells of no failure.
void BringAccountInOrder();
// The same once more for whom that could not be done yet. In a level nobody is disturbed: a question may follow, or the
// game start anew.
void SettleAtHome();

// Ends the link with Facebook and with Google. `answered` hears after each of them.
void DisconnectAccount(std::function<void()> answered);

// "connect" or "disconnect", for the analytics.
void ReportConnection(Authentication_Type network, const std::string& status);

}  // namespace brisklane
