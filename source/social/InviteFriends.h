#pragma once

namespace brisklane {

// True if there is a link to share.
bool CanInviteFriends();
// Lets the player share a link to the game. If the player has a team, the text names it.
void InviteFriends();

}  // namespace brisklane
