#pragma once

#include <boost/describe/enum.hpp>

#include "game/profile/DataContainer.h"

namespace brisklane {

// Whose progress is on this device. The profile stores the owner's account in `QuvoUserID`. After a sign-in, that isn't
// the current account until it is decided which progress the player keeps. Until then, don't sell, deliver, claim or
// send anything: see `QuvoBackendService::OwnsProgress`.
enum class ProgressOwner {
    Player,   // the current account
    Guest,    // a guest, who can't return and is deleted
    Linked,   // another account, which is linked to a sign-in
    Left,     // another account after "Disconnect". Its sign-in still leads to it, and somebody else may be playing now
    Refused,  // an account that the backend doesn't know any more
};
BOOST_DESCRIBE_ENUM(ProgressOwner, Player, Guest, Linked, Left, Refused)

ProgressOwner FindProgressOwner();
// True if the progress belongs to another account to which its owner can return.
constexpr bool CanOwnerReturn(ProgressOwner owner) {
    return owner == ProgressOwner::Linked || owner == ProgressOwner::Left;
}
// True if the player has switched to another account, and it isn't decided yet which progress to keep.
bool IsSwitchUndecided(ProgressOwner owner = FindProgressOwner());

// Assigns the progress on this device to the current account, and decides what follows the player. `replacement` is the
// account's own progress, or `nullptr` if the player keeps the one on this device. Call it within a `SaveTransaction`.
void ChangeProgressOwner(const DataContainer* replacement);

}  // namespace brisklane
