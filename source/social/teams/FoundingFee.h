#pragma once

#include "game/profile/Saved.h"

namespace brisklane {

// What founding a team costs. It is taken before the backend is asked, or the coins could be gone by the time of its
// answer; the profile remembers it until it is known whether the team stands.
class FoundingFee {
public:
    // False when the player lacks the coins.
    bool Take(int coins);
    // Gives it back when no team has come of it.
    void Settle(bool founded);

private:
    Saved<int> taken{"TeamFoundingFee", 0, {.lowest = 0}};
};

}  // namespace brisklane
