#pragma once

#include "engine/core/Clock.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Stars won while the running tournament is unknown, because the last one is over or the backend doesn't reply. The
// profile keeps them until the tournament of that time is known.
class StarsAhead {
public:
    void Add(int stars);
    // Removes all stars, and returns those won since the tournament's start.
    int TakeFor(engine::Moment start);

private:
    Saved<std::string> kept{"StarTournamentStarsAhead"};
};

}  // namespace brisklane
