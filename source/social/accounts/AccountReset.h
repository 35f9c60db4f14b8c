#pragma once

namespace brisklane {

// The player has left the account or is about to play with another one: what belongs to the old one is dropped, and the
// game starts anew.
void StartAnew();

// All that this device keeps of the player goes: the profile, the preferences, age and consent. Outside services hear
// that the player has left. StartAnew is to follow.
void ForgetPlayer();

}  // namespace brisklane
