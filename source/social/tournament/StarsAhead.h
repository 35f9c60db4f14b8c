#pragma once

#include "engine/core/Clock.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Stars that were won while nobody could tell which tournament is running: the last one is over, or its service does
// not answer. They wait in the profile for the one in whose time they were won.
class StarsAhead {
public:
    void Add(int stars);
    // The stars that were won from the tournament's start on. All that waited are forgotten then.
    int TakeFor(engine::Moment start);

private:
    Saved<std::string> kept{"StarTournamentStarsAhead"};
};

}  // namespace brisklane
