#pragma once

namespace brisklane {

// Tells the player that levels give supplies, with a button to play the next one.
void OpenSuppliesNeeded();

}  // namespace brisklane
