#pragma once

namespace brisklane {

// Lets the player share a link to the game. If the player has a team, the text names it.
void InviteFriends();

}  // namespace brisklane
