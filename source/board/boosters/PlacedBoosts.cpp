#include "board/boosters/PlacedBoosts.h"

namespace brisklane {

engine::Routine PlacedBoosts::corSetPreBoosts(float /*delay*/) { co_return; }

void PlacedBoosts::SetContinueBoosts() {}

}  // namespace brisklane
