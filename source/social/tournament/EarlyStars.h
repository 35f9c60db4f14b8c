#pragma once

#include "engine/core/Clock.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Stars won while the running tournament is unknown, because the last one is over or the backend doesn't reply. The
// profile keeps them until the tournament of that time is known.
class EarlyStars {
public:
    void Add(int stars);
    // Removes all stars, and returns those won since the tournament's start.
    int TakeFor(engine::UtcTime start);

private:
    Saved<std::string> savedStars{"StarTournamentStarsAhead"};
};

}  // namespace brisklane
