#pragma once

#include <string>
#include <vector>

#include "app/PlayerReport.h"
#include "engine/core/Random.h"
#include "month/Game.h"

namespace month {

// The mishaps in a player's month: the process dies while saving, the game server fails, or the clock is wrong.
class Mishaps {
public:
    explicit Mishaps(std::uint32_t seed) : random(seed) {}

    // Returns a fault for the next start, in the format of tests/faults/DiskFaults.cpp. The game dies at one of its
    // changes to files.
    std::string NextCrash();
    // Chooses the mishaps of a visit: how the game server, the store and the ads behave, and how wrong the clock is.
    void Apply(Game& game);
    // Makes the clock wrong by this many seconds.
    void SetClockError(Game& game, int off);
    // Ends all mishaps, and corrects the clock.
    void Clear(Game& game);

    // Compares the reports before and after the game died. Adds a problem if something that was saved is lost, or if
    // there are too many supplies. `occasion` is what the player was doing.
    void Compare(const brisklane::PlayerReport& before, const brisklane::PlayerReport& after,
                 const std::string& occasion);
    std::vector<std::string> problems;
    int crashes = 0;

private:
    engine::Random random;
    int clockError = 0;  // seconds
};

}  // namespace month
