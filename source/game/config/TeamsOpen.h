#pragma once

namespace brisklane {

// Whether the player has come far enough for teams. Until then nothing leads to them.
bool AreTeamsOpen();

}  // namespace brisklane
