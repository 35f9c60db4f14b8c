// Which account a device uses, and whose progress it holds.
//
// `authService` has the account, which is stored in the folder auth/default. The profile has the progress, and its
// `ProgressOwner` in `QuvoUserID`. A device is in one of these states:
//
//   state         how to recognise it                     what follows
//   no account    `authService` is in `AuthState::None`   `FindAccount` registers a guest
//   offline       `Authenticated()` is false              `RetryLater`, then `FindAccount` again
//   signed in     `isProfileLoaded` is false              the progress is compared with the server's
//   synchronised  `isProfileLoaded` is true               each change is uploaded
//
// Account and progress always belong to the same player. These events change them:
//
//   event                                                 account now                  progress on the device
//   a sign-in with a provider that has no account yet     the same, now linked         stays
//   a sign-in with a provider that has another account    that one                     see `ChangeAccount`
//   a new sign-in on a device that the owner has left     a new one with a new game    see `ChangeAccount`
//   the server refuses the account                        a new guest                  stays, and moves to the guest
//   the server knows it again, and the player is a guest  that one, at the next start  see `ChangeAccount`
//   another device has deleted the player                 a new guest                  stays, without personal data
//   "Disconnect", then "Continue"                         the same, without links      stays
//   "Disconnect", then "New game"                         none until the next start    stays in the account only
//   "Delete profile"                                      none until the next start    is deleted
#pragma once

#include <stop_token>
#include <string>

#include "engine/core/Task.h"

namespace brisklane::AccountSearch {

using namespace engine;

// Signs in to the account of the last run. If the backend refuses it, the player keeps the progress and gets a new
// guest account, or returns to an account that was refused earlier and is known again. If the backend doesn't reply,
// the player continues offline, and the game tries again later. Run only one search at a time, because two would
// register two guests. Never throws.
Task<> FindAccount(std::stop_token stop);

// If the backend knows an account again that it refused earlier, returns to it from the guest who has replaced it. The
// player may have to choose between their two saved games. Call it at the start, after the profiles were compared.
// Never throws.
Task<> ReturnToEarlierAccount();

// Registers a guest. Returns an empty string, or the reason for a failure.
Task<std::string> SignInAsGuest(std::stop_token stop);

// Gives a new player a name.
void NameGuest();

// Tells the session who is signed in now.
Task<> TakeIdentityToken(std::stop_token stop = {});

}  // namespace brisklane::AccountSearch
