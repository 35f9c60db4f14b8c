#pragma once

namespace brisklane {

// Lets the player send others a link to the game, and to the player's team if there is one.
void InviteFriends();

}  // namespace brisklane
