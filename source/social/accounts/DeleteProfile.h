#pragma once

namespace brisklane {

// Asks for confirmation, then deletes the account and everything that this device stores about the player. The game
// restarts with a new guest account. After "Disconnect", keeps the account and only begins a new game.
void ConfirmProfileDeletion();

// Signs the player out on this device only, and begins a new game. The account and its other devices stay as they are.
// If nobody could return to the account, only says so.
void BeginNewGame();

}  // namespace brisklane
