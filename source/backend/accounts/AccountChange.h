#pragma once

#include <boost/describe/enum.hpp>
#include <stop_token>

#include "backend/identity/AuthRecords.h"
#include "engine/core/Task.h"

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(AccountChange, Changed,
                        Declined,     // by the player, or because the game has restarted
                        GameMissing,  // the server doesn't have the other account's saved game, or not at the moment
                        Failed)       // a reply is missing

// Changes this device to another account, together with the progress. Saves the present game online, fetches the other
// one, and lets the player choose if both have something to lose. Only then changes both at once. Restart the game
// afterwards. With any other result than `Changed`, nothing has changed.
//
// If both accounts belong to the same player, there is nothing to decline. Keep a `SignInScope` meanwhile, and don't
// let the player begin anything.
Task<AccountChange> ChangeAccount(AuthStoredIdentity next, bool canDecline, std::stop_token stop = {});

// Saves the progress online, settles the previous account, and asks the backend whether a sign-in leads to this one.
// Call it before somebody else may continue on this device. Returns false if a reply is missing.
Task<bool> SaveForNextPlayer();

}  // namespace brisklane
