#include "board/blasts/Combinations.h"

namespace brisklane {

// Swapped power-ups do nothing together yet.
bool Combinations::Run(Item&, Item*) { return false; }
bool Combinations::CheckChocoRainbow(Item&, Item*) { return false; }
void Combinations::DetonateTNTAndTNTPhase2(Item&) {}

}  // namespace brisklane
