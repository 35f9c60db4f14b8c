#pragma once

namespace brisklane {

// Restarts the game, because the player is leaving the account or changing to another one. Drops the old account's
// state first.
void StartAnew();

// Deletes everything that this device stores about the player: the profile, the preferences, age and consent. Notifies
// outside services that the player has left. Call `StartAnew` afterwards.
void ForgetPlayer();

}  // namespace brisklane
