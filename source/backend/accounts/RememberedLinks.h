#pragma once

#include "backend/identity/AuthRecords.h"

namespace brisklane {

// What the player's profile notes of its account: with which sign-ins it is linked, and who the player is there. An
// account that got lost is found again through them. The note follows the account, whichever progress is kept.
namespace RememberedLinks {

bool Has(const AuthProvider& provider);
void Set(const AuthProvider& provider, bool isLinked);
// The player has left for this account.
void Replace(const AuthUser& account);
// The player has deleted the account.
void Forget();

}  // namespace RememberedLinks

}  // namespace brisklane
