#pragma once

#include "game/profile/Saved.h"

namespace brisklane {

// The price of founding a team. It is taken before the request, because the player could spend the coins before the
// reply arrives. The profile remembers the fee until it is known whether the team exists.
class FoundingFee {
public:
    // Returns false if the player doesn't have enough coins.
    bool Take(int coins);
    // True until it is known whether the team exists.
    bool IsTaken() const { return taken > 0; }
    // Refunds the fee if the team wasn't founded. Returns false if no fee was taken.
    bool Settle(bool founded);

private:
    Saved<int> taken{"TeamFoundingFee", 0, {.lowest = 0}};
};

}  // namespace brisklane
