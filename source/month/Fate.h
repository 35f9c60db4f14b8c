#pragma once

#include <string>
#include <vector>

#include "app/PlayerReport.h"
#include "engine/core/Random.h"
#include "month/Game.h"

namespace month {

// The mishaps in a player's month: the process dies while saving, the game server fails, or the clock is wrong.
class Fate {
public:
    explicit Fate(std::uint32_t seed) : dice(seed) {}

    // Returns a fault for the next start, in the format of tests/faults/DiskFaults.cpp. The game dies at one of its
    // changes to files.
    std::string NextDeath();
    // Chooses the mishaps of a visit: how the game server, the store and the ads behave, and how wrong the clock is.
    void Disturb(Game& game);
    // Makes the clock wrong by this many seconds.
    void SetClock(Game& game, int off);
    // Ends all mishaps, and corrects the clock.
    void Calm(Game& game);

    // Compares the reports before and after the game died. Adds a problem if something that was saved is lost, or if
    // there are too many supplies. `occasion` is what the player was doing.
    void Compare(const brisklane::PlayerReport& before, const brisklane::PlayerReport& after,
                 const std::string& occasion);
    std::vector<std::string> problems;
    int deaths = 0;

private:
    engine::Random dice;
    int clockIsOff = 0;  // seconds
};

}  // namespace month
