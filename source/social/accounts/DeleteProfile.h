#pragma once

namespace brisklane {

// Asks the player, then deletes the account and all that this device keeps of the player. The game starts anew with a
// new guest.
void AskToDeleteProfile();

}  // namespace brisklane
