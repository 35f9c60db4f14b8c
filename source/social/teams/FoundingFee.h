#pragma once

#include "game/profile/Saved.h"

namespace brisklane {

// What founding a team costs. It is taken before the backend is asked, or the coins could be gone by the time of its
// answer; the profile remembers it until it is known whether the team stands.
class FoundingFee {
public:
    // False when the player lacks the coins.
    bool Take(int coins);
    // Nobody knows yet whether the team stands.
    bool IsTaken() const { return taken > 0; }
    // Gives the fee back when no team has come of it. False when none was taken.
    bool Settle(bool founded);

private:
    Saved<int> taken{"TeamFoundingFee", 0, {.lowest = 0}};
};

}  // namespace brisklane
