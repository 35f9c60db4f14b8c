// Links the player's account with an account of another service, so that the player can recover it on any device.
#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <string>

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(Authentication_Type, GOOGLE, APPLE, FACEBOOK)

// Asks the player to sign in to `network`, then links the two accounts. If that sign-in already belongs to another game
// account, the game changes to that account and restarts, without calling `answered`. In all other cases, `answered`
// receives whether the link exists, after any error has been shown. Then gives the player the coins for signing in.
// Covers the game meanwhile. Does nothing while another sign-in is under way.
void ConnectAccount(Authentication_Type network, std::function<void(bool linked)> answered);

// False if this device or the server doesn't support it. Hide its buttons then.
bool CanSignInWith(Authentication_Type network);

// True if the account is linked, but not with `network`. `ConnectAccount` then asks first whether the player owns this
// game, because the new sign-in opens it for good.
bool IsSecondNetwork(Authentication_Type network);

// Signs the player in if that failed at the start. Then restores links that the profile remembers but the account
// lacks, because the backend had to create a new one. If a link belongs to the former account, the next start returns
// to it. Shows no errors.
void RepairAccount();
// Calls `RepairAccount` if the player is at the hub and the sign-in or the profile is still missing. Does nothing
// in a level, because the player may be asked something or the game may restart.
void RepairAccountAtHub();

// Unlinks the account from all services, one after the other, and signs the player out of them. Stops if a link can't
// be removed. Calls `answered` at the end.
void DisconnectAccount(std::function<void()> answered);

// `status` is "connect" or "disconnect".
void ReportConnection(Authentication_Type network, const std::string& status);

}  // namespace brisklane
