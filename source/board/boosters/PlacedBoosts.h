#pragma once

#include "engine/core/Routine.h"

namespace brisklane {

class LevelManager;

// Boosters that stand on the board as power-ups: those chosen before the level, the plane's, and those that come with
// a continue.
class PlacedBoosts {
public:
    explicit PlacedBoosts(LevelManager& level) : level(level) {}

    // Places those chosen before the level, then lets the plane drop its own.
    engine::Routine corSetPreBoosts(float delay);
    void SetContinueBoosts();

private:
    LevelManager& level;
};

}  // namespace brisklane
