#pragma once

#include "game/profile/Saved.h"

namespace brisklane {

// The price of founding a team. It is taken before the request, because the player could spend the coins before the
// reply arrives. The profile remembers the fee until it is known whether the team exists.
class FoundingFee {
public:
    bool Charge(int coins);
    // True if a fee was taken and it isn't known yet whether the team exists.
    bool IsCharged() const { return charged > 0; }
    // Refunds the fee if the team wasn't founded. Returns false if no fee was taken.
    bool Settle(bool founded);

private:
    Saved<int> charged{"TeamFoundingFee", 0, {.lowest = 0}};
};

}  // namespace brisklane
