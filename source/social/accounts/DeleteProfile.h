#pragma once

namespace brisklane {

// Asks for confirmation, then deletes the account and everything that this device stores about the player. The game
// restarts with a new guest account.
void ConfirmProfileDeletion();

}  // namespace brisklane
