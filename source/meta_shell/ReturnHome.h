#pragma once

namespace brisklane {

// What greets the player who comes home, from the start-up or from a level: icons learn of it, gifts and news that are
// due open one after the other, and what the level handed over is cleared.
void ReturnHome();

}  // namespace brisklane
