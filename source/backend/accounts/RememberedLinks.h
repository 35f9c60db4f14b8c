#pragma once

#include "backend/identity/AuthRecords.h"
#include "game/profile/DataContainer.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Stores in the profile which sign-in providers the account is linked to, and the player's ids there. This helps the
// game to find a lost account again. The entries always describe the current account, whichever progress the player
// keeps.
namespace RememberedLinks {

bool Has(const AuthProvider& provider);
void Set(const AuthProvider& provider, bool isLinked);
// Call it when the player has switched to this account.
void Replace(const AuthUser& account);
// Call it when another device's profile of the same account has replaced `own`. That device may have been disconnected,
// but this one stays as it was.
void Keep(const DataContainer& own, const AuthUser& account);
void Forget();

// The id of the last account that was linked while it owned this profile, or that was left on this device before this
// game began. If it isn't empty, somebody may want to return.
Saved<std::string> LinkedAccount();
// Call it when the profile belongs to this account.
void RecordAccount(const AuthUser& account);
// True if the account was linked on this device while it owned this profile, even if it has been unlinked since.
bool WasEverLinked(const std::string& accountId);
// True if a sign-in leads to the account, even after "Disconnect". Only an assumption if the backend doesn't say it.
bool CanReturnTo(const AuthUser& account);

}  // namespace RememberedLinks

}  // namespace brisklane
