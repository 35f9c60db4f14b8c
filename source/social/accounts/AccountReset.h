#pragma once

namespace brisklane {

// Drops the old account's state and restarts the game. Call this when the player has left the account or is about to
// use another one.
void RestartGame();

// Deletes everything that this device stores about the player: the profile, the preferences, age and consent. Notifies
// outside services that the player has left. Call `RestartGame` afterwards.
void DeletePlayerData();

}  // namespace brisklane
