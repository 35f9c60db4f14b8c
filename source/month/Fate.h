#pragma once

#include <string>
#include <vector>

#include "app/PlayerReport.h"
#include "engine/core/Random.h"
#include "month/Game.h"

namespace month {

// What can go wrong in a player's month: the process dies while it saves, services fail, the owner sets the clock.
class Fate {
public:
    explicit Fate(std::uint32_t seed) : dice(seed) {}

    // For the next start: the change to the game's files within which it dies.
    std::string NextDeath();
    // Lets something go wrong before a visit. A clock that was set is right again with the next visit.
    void Disturb(Game& game);
    // The owner sets the clock, so many seconds ahead of the right one.
    void SetClock(Game& game, int off);
    // All goes well from now on, and the clock is right.
    void Calm(Game& game);

    // Whatever happened, this much of the player's is sure. The game died within what the player was at.
    void Compare(const brisklane::PlayerReport& before, const brisklane::PlayerReport& after,
                 const std::string& occasion);
    std::vector<std::string> problems;
    int deaths = 0;

private:
    engine::Random dice;
    int clockIsOff = 0;  // seconds
};

}  // namespace month
