#pragma once

#include <boost/describe/enum.hpp>

#include "backend/identity/AuthRecords.h"
#include "game/profile/DataContainer.h"

namespace brisklane {

// Whose progress is on this device, as seen by the account that gets it or replaces it. The profile stores the owner's
// account in `QuvoUserID`.
enum class ProgressOwner {
    Player,  // the same account
    Guest,   // a guest, who can't return
    Linked,  // another account, which is linked to a sign-in
    Left,    // another account that shows no links here. A sign-in leads to it, and somebody else may be playing now
    Lost,    // another account whose links the server has lost, so that its owner may have no other way back to it
};
BOOST_DESCRIBE_ENUM(ProgressOwner, Player, Guest, Linked, Left, Lost)

// True if the progress belongs to another account to which its owner can return.
constexpr bool CanOwnerReturn(ProgressOwner owner) {
    return owner == ProgressOwner::Linked || owner == ProgressOwner::Left;
}

// Returns how the next account sees the progress of `account`, which is the current one.
ProgressOwner OwnerOf(const AuthUser& account);

// Assigns the progress on this device to `account`, and decides what follows the player. `replacement` is the account's
// own progress, or `nullptr` if the account continues with the one on this device. Call it within a `SaveTransaction`.
void ChangeProgressOwner(ProgressOwner owner, const AuthUser& account, const DataContainer* replacement);

// Moves the progress to the current account if the backend has refused its owner. The player is the same.
void ReplaceRefusedOwner(const AuthUser& account);

}  // namespace brisklane
