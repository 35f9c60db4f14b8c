// Which account a device uses, and whose progress it holds.
//
// `authService` has the account itself, which is stored in the folder auth/default. The profile has the progress, and
// in `QuvoUserID` the account that it belongs to. A device is in one of these states:
//
// | state              | how to recognise it                       | what follows | | ------------------ |
// ----------------------------------------- | --------------------------------------------------- | | no account |
// `authService` is in `AuthState::None`     | `FindAccount` registers a guest                     | | offline |
// `Authenticated()` is false                | `RetryLater`, then `FindAccount` again              | | signed in |
// `isProfileLoaded` is false                | `CloudProfileDataManager` compares the device's     | | | | progress with
// the server's. Until then, nothing is  | |                    |                                           | uploaded |
// | synchronised       | `isProfileLoaded` is true                 | changes are uploaded. The next return to the game
// | |                    |                                           | leads back to "signed in" | | switched, |
// `PreviousAccount::IsUndecided()`: the     | the progresses are compared, and the player may have | | undecided |
// progress belongs to the previous account  | to choose one. `ProgressKept` stores the decision   | | switched, decided
// | `PreviousAccount::Exists()`               | `PreviousAccount::Settle` moves the place in the    | | | | team and
// deletes a guest, then forgets the account  |
//
// These events change the account:
//
// | event                                 | account                        | progress and links on the device | |
// ------------------------------------- | ------------------------------ | --------------------------------------------
// | | the player signs in, and the provider | is linked to the provider      | stay | | has no account yet | | | | the
// provider belongs to another       | that one; the old one becomes  | "switched, undecided"                        |
// | account                               | the `PreviousAccount`          | | | the backend refuses the account | a
// new guest; the refused one   | stay, and move to the guest                  | | | is kept for `FindRefused`      | |
// | the backend knows a refused account   | that one; the guest becomes    | "switched, undecided" | | again, and the
// player is a guest      | the `PreviousAccount`          |                                              | | another
// device has deleted the player | a new guest                    | the progress stays, name and links disappear | |
// this device deletes the player        | none until the next start      | disappear |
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

// Registers a guest. Returns an empty string, or the reason for a failure.
Task<std::string> SignInAsGuest(std::stop_token stop);

// Tells the session who is signed in now.
Task<> TakeIdentityToken(std::stop_token stop = {});

}  // namespace brisklane::AccountSearch
