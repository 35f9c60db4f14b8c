#pragma once

namespace brisklane {

// What greets the player who comes home, from the start-up or from a level: icons learn of it, gifts and news that are
// due open one after the other, and what the level handed over is forgotten.
void ReturnHome();

// Whether the player is at a level after which the game asks to be rated.
bool CanShowRateApp();

}  // namespace brisklane
